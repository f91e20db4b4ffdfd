/*
 * Fills the dialog that closes a round, all at once in OnInjected, from the world's scores and
 * players. It sets the texts, shows at most one of the three banners and posts matching sounds.
 * Somebody who only watches a recording is treated apart: he gets no sound, and a banner only for
 * a draw. Score and Reason both change their wording when the level has a LevelJuggernautMode.
 */
#include "match/ending/round_ended_dialog.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/ui/ui_rect.h"
#include "foundation/text/markup.h"
#include "foundation/text/qz_lang.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/level/level_juggernaut_mode.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void RoundEndedDialog::Inject(Container& scope) {
    // The base class takes its own parts from the scope, so its Inject has to run as well.
    BaseDialog::Inject(scope);
    scope.Get(world_);
}

void RoundEndedDialog::OnInjected() {
    const WorldPlayers& players = *world_->Players;
    const LevelScores& scores = *world_->Scores;
    const int winner = scores.GetWinningTeam();
    // For a spectator this is the team he watches, which is why the check for a neutral viewer
    // below is needed on top of it.
    const int mine = players.UserOrSpectateTeam();
    if (ScoreText) ScoreText->SetText(Score());
    if (ReasonText) ReasonText->SetText(Reason());
    // All banners go off first, so that the early return leaves none and the later line shows
    // exactly one.
    SetAllActive(false, std::vector{YouWon, YouLost, YouDraw});
    // Who watches a friend's match is on nobody's side, or he would read "Defeat" when his friend
    // has won.
    const bool isNobodys = world_->Setup.HasRecording() && players.UserTeam() == 0;
    if (isNobodys && winner != 0) {
        // With no banner shown, the score moves to its anchor point.
        if (ScoreText) ScoreText->Object().Get<UiRect>()->SetAnchoredPosition({0, 0});
        return;
    }
    // A draw is tested first, as winner 0 is no team and would otherwise count as lost.
    SetActiveIfExists(winner == 0 ? YouDraw : winner == mine ? YouWon : YouLost, true);
    if (isNobodys) return;
    // The word completes the names of the sounds: "won" gives "round-won" and "match-won".
    // Renaming it here means renaming them in the audio data too.
    const std::string result = winner == 0 ? "draw" : winner == mine ? "won" : "lost";
    Audio& audio = GetEngine().audio;
    audio.Post("round-" + result);
    audio.PostSwitch("vo-announcer", "match-" + result);
}

// The score of both teams, as team 1 sees it for who only watched. In the mode with the crown it is
// the one count that moves with that.
std::string RoundEndedDialog::Score() const {
    const LevelScores& scores = *world_->Scores;
    // There is no pair of team scores to show here, so the text is a single number such as "12"
    // instead of "3-2".
    if (world_->FindComponent<LevelJuggernautMode>()) {
        return std::to_string(scores.GetHighestScore());
    }
    const WorldPlayers& players = *world_->Players;
    return std::to_string(scores.GetTeamScore(players.UserOrSpectateTeam())) + "-" +
           std::to_string(scores.GetTeamScore(players.InvertedUserOrSpectateTeam()));
}

std::string RoundEndedDialog::Reason() const {
    if (const auto* ring = world_->FindComponent<LevelJuggernautMode>()) {
        // Null when nobody wears the crown at the end.
        const Entity* wearer = ring->Juggernaut();
        if (!wearer) return QZLang::Tran("crown-won-nobody");
        if (&wearer->Owner == world_->Players->User()) return QZLang::Tran("crown-won-yours");
        return QZLang::Tran("crown-won", {{"name", EscapeMarkup(wearer->Owner.Name())}});
    }
    const auto* flag = world_->Nodes->FindNodeType<LvlPickupFlagSpawnNode>();
    const bool isCarriedHome = flag && !flag->TeamFlagDropAreaNodes().empty();
    // Only a draw in a level where the flag has drop areas is explained; otherwise the text is
    // empty.
    if (!isCarriedHome || world_->Scores->GetWinningTeam() != 0) return {};
    const int times = world_->Scores->GetHighestScore();
    // The count picks the sentence: 0 gives "draw-flag-none", 1 "draw-flag-once", and 3 gives
    // "draw-flag" with 3 filled in as the score.
    return QZLang::Tran(times == 0   ? "draw-flag-none"
                        : times == 1 ? "draw-flag-once"
                                     : "draw-flag",
                        {{"score", std::to_string(times)}});
}

}  // namespace grindle
