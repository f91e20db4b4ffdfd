/*
 * Reads the mode, scores and rules of the match every frame and writes them to the crown panel,
 * keeps the pointer on the wearer, and tells the news when the crown changes hands. Injection
 * looks the mode up; where the world has none, OnUpdate leaves the panel alone. The wearer is
 * remembered as a uid, with 0 for nobody, so no entity has to be held from frame to frame.
 */
#include "match/hud/level/crown_hud.h"

#include <utility>

#include "engine/container/container.h"
#include "foundation/text/char_array.h"
#include "foundation/text/markup.h"
#include "foundation/text/qz_lang.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_juggernaut_mode.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view.h"

namespace grindle {

void CrownHud::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    scope.Get(worldView_);
    mode_ = world_->FindComponent<LevelJuggernautMode>();
}

void CrownHud::OnInjected() {
    // Point hides and shows this one pointer for the whole match, so it must not be destroyed
    // whenever it has nothing to track.
    if (pointer) pointer->DestroyOnTrackingTransformLost = false;
    SetActiveIfExists(pointer, false);
    const int target = world_->Scores->WinningScore();
    if (!targetTxt || target < 1) return;
    targetTxt->SetText(QZLang::Tran("crown-target", {{"score", std::to_string(target)}}));
}

void CrownHud::OnUpdate() {
    if (!mode_) return;
    const Entity* wearer = mode_->Juggernaut();
    const int score = world_->Scores->GetTeamScore(LevelJuggernautMode::kJuggernautTeam);
    if (scoreTxt) scoreTxt->SetText(CharArray::CleanShared().WriteRaw(score).View());
    if (timeLeftTxt) timeLeftTxt->SetText(world_->Rules->GetTimeForDisplay());
    ShowWearer(wearer);
    Point(wearer);
    // If uid 7 loses the crown to nobody, before is 7 and wearer_ becomes 0, which differs, so
    // Tell gets null and picks the text for a free crown.
    const int before = std::exchange(wearer_, wearer ? wearer->Uid : 0);
    // Gives the state of the previous frame. Both exchanges stand outside the condition because
    // they must run every frame, also when no news is told.
    const bool wasUpToDate = std::exchange(isUpToDate_, world_->IO->CaughtUpToLive());
    if (wearer_ != before && wasUpToDate) Tell(wearer);
}

void CrownHud::ShowWearer(const Entity* wearer) const {
    if (!wearerTxt) return;
    wearerTxt->SetText(wearer ? EscapeMarkup(wearer->Owner.Name()) : QZLang::Tran("crown-nobody"));
    wearerTxt->SetColour(hooks_->GetTeamColor(wearer ? wearer->Team() : 0));
}

void CrownHud::Point(const Entity* wearer) const {
    constexpr glm::vec3 kAbove(0, 1.5f, 0);
    if (!pointer) return;
    // For the user himself, for nobody, or when the lookup gives no view, view stays null and the
    // pointer is hidden.
    const bool isOther = wearer && wearer != hooks_->UserEntity();
    const EntityView* view = isOther ? worldView_->Get(wearer) : nullptr;
    pointer->Object().SetActive(view != nullptr);
    if (view) pointer->Track(view->Position() + kAbove, glm::vec2(0));
}

void CrownHud::Tell(const Entity* wearer) const {
    if (!newsTxt) return;
    const bool isUser = wearer && wearer == hooks_->UserEntity();
    const Replacements who{{"name", wearer ? EscapeMarkup(wearer->Owner.Name()) : ""}};
    newsTxt->SetText(QZLang::Tran(!wearer  ? "crown-free"
                                  : isUser ? "crown-yours"
                                           : "crown-taken",
                                  who));
    if (newsAnim) newsAnim->OnTriggerSequence();
}

}  // namespace grindle
