/*
 * Fills one list of the best players after a match. OnStart picks the scoring that names the list,
 * hides the object if there is no such list, and otherwise builds the rows from the world's
 * round-end statistics. The first row kept also supplies the name shown outside the popout.
 * Clicking the button toggles the popout and closes those of the other lists under the same
 * parent.
 */
#include "match/ending/round_ended_top_players.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/gameplay/levels.h"
#include "config/meta/leaderboards.h"
#include "config/meta/levelling.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/render/colour_text.h"
#include "foundation/text/markup.h"
#include "foundation/text/number_text.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/level/level_round_end_stats.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void RoundEndedTopPlayersEntry::Populate(std::string_view name, std::string_view score,
                                         const Colour& colour) const {
    // Takes raw text, since escaping happens here; a label that is not set is passed over.
    for (const auto& [label, text] : {std::pair(nameTxt, name), std::pair(scoreTxt, score)}) {
        if (!label) continue;
        label->SetText(EscapeMarkup(text));
        label->SetColour(colour);
    }
}

void RoundEndedTopPlayers::Inject(Container& scope) {
    scope.Get(world_, gameConfig_, hooks_, assets_);
}

void RoundEndedTopPlayers::OnStart() {
    // The level's own scoring goes before the "default" one of the config.
    const PlayerXpCalcsTemplate* own = world_->Setup.Level.scoring();
    const auto* scoring = own ? own : gameConfig_->Data().GetLevelXpCalById("default");
    // templateIndex is set from outside, so it is checked before it is used as an index here and
    // in FillRows.
    if (!scoring || templateIndex < 0 ||
        templateIndex >= static_cast<int>(scoring->topPlayerRows.size())) {
        return Object().SetActive(false);
    }
    HideIfParented(popoutListPrototype);
    if (titleTxt)
        titleTxt->SetText(scoring->topPlayerRows[static_cast<size_t>(templateIndex)]->name);
    FillRows();
    if (button && popoutDisplay) button->Clicked.Add(Bind<&RoundEndedTopPlayers::OnClicked>(this));
    SetActiveIfExists(popoutDisplay, false);
}

// The rows show the first players and, where it is wanted, the user himself behind them.
void RoundEndedTopPlayers::FillRows() const {
    const auto* stats = world_->FindComponent<LevelRoundEndStats>();
    if (!stats) return;
    const WorldPlayer* user = world_->Players->User();
    const Colour userColour =
        GetColorFromHexString(OverlayUiOf(gameConfig_->Data()).roundResultsPlayerColour);
    int place = 0;
    bool isFirst = true;
    for (const auto& entry : stats->GetTopPlayers(static_cast<size_t>(templateIndex))) {
        // Compared by id, and never true when there is no user.
        const bool isUser = user && entry.Player->Uid() == user->Uid();
        const bool isKept = AlwaysShowSelf && isUser;
        // Skips instead of stopping, because the user may come later. With MaxCount 3 and the user
        // in fifth place, the first three are candidates, the fourth is left out and the fifth is
        // kept if AlwaysShowSelf is set. Entries dropped for their score below still use up a
        // place.
        if (place++ >= MaxCount && !isKept) continue;
        // Who scored nothing is not among the best, but the user's own row stays where it is
        // wanted.
        if (entry.Score <= 0 && !isKept) continue;
        const Colour colour = isUser ? userColour : hooks_->GetTeamColor(entry.Player->Team);
        // The exchange makes this happen for the first kept entry only.
        if (nameTxt && std::exchange(isFirst, false)) {
            nameTxt->SetText(EscapeMarkup(entry.Player->Name()));
            nameTxt->SetColour(colour);
        }
        auto* line = popoutListParent
                         ? assets_->InstantiateInjected(popoutListPrototype, popoutListParent)
                         : nullptr;
        // Without a parent for the list, only the name above is filled in.
        if (!line) continue;
        line->Object().SetActive(true);
        line->Populate(entry.Player->Name(), AddCommasToFloat(entry.Score.FloatValue()), colour);
    }
    // isFirst is still true if no entry was kept, and then the name label is hidden.
    SetActiveIfExists(nameTxt, !isFirst);
}

void RoundEndedTopPlayers::ShowPopout(bool show) const {
    // All lists under the parent are closed first, this one included, so its own state has to be
    // set last.
    if (show && Object().Parent()) {
        std::vector<RoundEndedTopPlayers*> all;
        Object().Parent()->FindAll(all);
        for (const auto* other : all) SetActiveIfExists(other->popoutDisplay, false);
    }
    SetActiveIfExists(popoutDisplay, show);
}

}  // namespace grindle
