/*
 * Two displays poll the same respawn time on each update. The one for the match counts down,
 * offers a replay of the last death and destroys itself when the wait is over. The one for the
 * replay shows what is left of the wait and hands its clicks on as signals, leaving it to the
 * listeners to act on them.
 */
#include "worldview/replay/respawn_huds.h"

#include "engine/container/container.h"
#include "engine/ui/canvas/canvas_group.h"
#include "foundation/math/fixed_math.h"
#include "foundation/text/qz_lang.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/replay/instant_replay_manager.h"
#include "worldview/views/world_sceno_hooks.h"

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
    // Rounded up, so 0.2 s left still counts as 1, and 0 is returned only when there is no wait or
    // no user.
    return FixedMath::Ceiling(user->HeroSecondsToRespawn).IntValue();
}

void SpawningInSecsHud::Inject(Container& scope) {
    scope.Get(world_, hooks_);
    scope.Find(replays_);
}

void SpawningInSecsHud::OnStart() {
    if (replayBtn) replayBtn->Clicked.Add(Bind<&SpawningInSecsHud::OnReplayClicked>(this));
}

bool SpawningInSecsHud::CanReplay() const {
    const auto& death = hooks_->LastDiedReplaySetting;
    return replays_ && death && !replays_->CurrentReplay() && replays_->CanShow(*death);
}

void SpawningInSecsHud::OnReplayClicked(ButtonSymbol&) {
    // Asked again, since the button was set in an earlier update and a replay may have begun in
    // between.
    if (CanReplay()) replays_->ReplayForEntity(*hooks_->LastDiedReplaySetting);
}

void SpawningInSecsHud::OnUpdate() {
    const int seconds = GetSecondsToRespawn(*world_);
    // Without a user the seconds are 0 as well, which also ends the display.
    if (world_->HasEnded() || seconds == 0) return Object().Destroy();
    if (auto* group = Object().Get<CanvasGroup>()) {
        const bool isReplaying = replays_ && replays_->CurrentReplay();  // has a clock of its own
        // Only the alpha changes, so the object is kept and can be seen again once the replay or
        // the change of class is over.
        group->alpha = world_->Players->UserIsChangingClass || isReplaying ? 0 : 1;
    }
    SetActiveIfExists(replayBtn, CanReplay());
    ShowSeconds(timeLeftTxt, seconds);
}

void LevelHudInstantReplay::Inject(Container& scope) {
    scope.Get(world_);
}

void LevelHudInstantReplay::OnWake() {
    if (skinButton) skinButton->Clicked.Add(Bind<&LevelHudInstantReplay::OnSkipClicked>(this));
    if (changeBtnButton) {
        changeBtnButton->Clicked.Add(Bind<&LevelHudInstantReplay::OnChangeClassClicked>(this));
    }
}

void LevelHudInstantReplay::OnUpdate() {
    const int seconds = GetSecondsToRespawn(*world_);
    // The seconds are never negative, so exactly one of the two conditions holds.
    SetActiveIfExists(respawningHolder, seconds > 0);
    SetActiveIfExists(respawnedHolder, seconds == 0);
    ShowSeconds(timeLeftTxt, seconds);
}

}  // namespace grindle
