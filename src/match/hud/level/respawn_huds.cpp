/*
 * Counts down to the user's return, on one panel for the wait and on another for the instant
 * replay. Both ask GetSecondsToRespawn in each update and write the result with ShowSeconds, where
 * 0 stands for no wait and leaves the label empty.
 */
#include "match/hud/level/respawn_huds.h"

#include "engine/container/container.h"
#include "engine/ui/canvas/canvas_group.h"
#include "foundation/math/fixed_math.h"
#include "foundation/text/qz_lang.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

namespace {

void ShowSeconds(Label* label, int seconds) {
    if (!label) return;
    CharArray& text = CharArray::CleanShared();
    if (seconds > 0) {
        WriteLoc(text, "hud-spawning-in", CharReplacer::CleanShared().Bind("seconds", seconds));
    }
    label->SetText(text.View());
}

}  // namespace

int GetSecondsToRespawn(const GameWorld& world) {
    const WorldPlayer* user = world.Players->User();
    if (!user || user->HeroSecondsToRespawn <= 0) return 0;
    // Rounded up, so that 0 is left for the end of the wait: 2.1 gives 3 and 0.1 still gives 1.
    return FixedMath::Ceiling(user->HeroSecondsToRespawn).IntValue();
}

void SpawningInSecsHud::Inject(Container& scope) {
    scope.Get(world_);
}

void SpawningInSecsHud::OnUpdate() {
    const int seconds = GetSecondsToRespawn(*world_);
    if (world_->HasEnded() || seconds == 0) return Object().Destroy();
    if (auto* group = Object().Get<CanvasGroup>()) {
        // The panel is only made transparent. Its object stays active and the seconds are still
        // written below.
        group->alpha = world_->Players->UserIsChangingClass ? 0 : 1;
    }
    ShowSeconds(timeLeftTxt, seconds);
}

void LevelHudInstantReplay::Inject(Container& scope) {
    scope.Get(world_);
}

void LevelHudInstantReplay::OnCreate() {
    if (skinButton) skinButton->Clicked.Add(Bind<&LevelHudInstantReplay::OnSkipClicked>(this));
    if (changeBtnButton) {
        changeBtnButton->Clicked.Add(Bind<&LevelHudInstantReplay::OnChangeClassClicked>(this));
    }
}

void LevelHudInstantReplay::OnUpdate() {
    const int seconds = GetSecondsToRespawn(*world_);
    // The seconds are never below 0, so one holder is on exactly when the other is off.
    SetActiveIfExists(respawningHolder, seconds > 0);
    SetActiveIfExists(respawnedHolder, seconds == 0);
    ShowSeconds(timeLeftTxt, seconds);
}

}  // namespace grindle
