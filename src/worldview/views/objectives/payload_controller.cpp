/*
 * Keeps the look of the cart in step with the control zone that moves with it. Signals from the
 * match only set flags; OnUpdate uses them up, then compares the zone with the last owner, shown
 * team and user's team, and starts routines for the pulse and the fade. Inject must come before
 * SetPayloadManager, which reads hooks_, and until a manager is set OnUpdate does nothing.
 */
#include "worldview/views/objectives/payload_controller.h"

#include <algorithm>
#include <utility>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_scores.h"
#include "worldview/views/objectives/pulse.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void PayloadController::Inject(Container& scope) {
    scope.Get(hooks_);
}

void PayloadController::OnWake() {
    if (controlRing) ringScale_ = controlRing->transform.Local().scale;
}

void PayloadController::SetScoring(LevelScores& scores) {
    scored_ =
        Connection(scores.TeamScoreChanged, Bind<&PayloadController::OnTeamScoreChanged>(this));
}

void PayloadController::SetPayloadManager(LevelPayloadManager& manager) {
    payloadManager_ = &manager;
    reset_ = Connection(manager.Reset, Bind<&PayloadController::OnPayloadReset>(this));
    // A pulse or fade left from an earlier use would otherwise write over the colour and sizes set
    // below.
    StopRoutines();
    owner_ = manager.KartControlZone().OwningTeam();
    shownTeam_ = ShownTeam();
    userTeam_ = hooks_->UserTeam();
    SetColour(shownTeam_ == 0 ? neutralColor : hooks_->GetTeamColor(shownTeam_));
    ShowPulse(0);
    if (manager.IsWaitingForReset()) TriggerLaunch();
}

void PayloadController::CleanUp() {
    scored_.Disconnect();
    reset_.Disconnect();
    payloadManager_ = nullptr;
    // Clearing the notes keeps an old score or reset from setting off an animation at the next
    // use.
    hasScored_ = hasReset_ = false;
}

// The cart is shown as nobody's while it is fought for.
int PayloadController::ShownTeam() const {
    const EntityControlZone& zone = payloadManager_->KartControlZone();
    return zone.Contested() ? 0 : zone.OwningTeam();
}

void PayloadController::OnUpdate() {
    if (!payloadManager_) return;
    if (std::exchange(hasScored_, false)) TriggerLaunch();
    if (std::exchange(hasReset_, false) && animator) animator->SetTrigger("Reset");
    // owner_ and shownTeam_ stay as they were during the wait, so a change made meanwhile is
    // noticed on the first update after it.
    if (payloadManager_->IsWaitingForReset()) return;
    const int owner = payloadManager_->KartControlZone().OwningTeam();
    if (std::exchange(owner_, owner) != owner) StartRoutine(ChangeOwner());
    const int team = ShownTeam();
    const int user = hooks_->UserTeam();
    // Stored before the condition below, so that shownTeam_ is up to date when the new fade
    // compares it with its own team.
    const bool isOther = std::exchange(shownTeam_, team) != team;
    if (std::exchange(userTeam_, user) != user || isOther) StartRoutine(ColorLerp(team));
}

void PayloadController::TriggerLaunch() const {
    if (animator) animator->SetTrigger("Launch");
    if (!soundLaunch.empty()) GetEngine().audio.Post(soundLaunch);
}

void PayloadController::SetColour(const Colour& colour) {
    colour_ = colour;
    for (Drawable* part : controlledMat) part->SetColour(colour);
    if (teamLight) teamLight->colour = colour;
}

Routine PayloadController::ColorLerp(int team) {
    constexpr double kSeconds = 0.5;
    const Colour to = team == 0 ? neutralColor : hooks_->GetTeamColor(team);
    const Colour from = colour_;
    // A fade gives up once another team is shown, and the next one sets out from the colour
    // reached so far.
    for (double passed = 0; team == shownTeam_; passed += GetEngine().time.delta) {
        SetColour(Lerp(from, to, static_cast<float>(std::min(1.0, passed / kSeconds))));
        if (passed >= kSeconds) break;
        co_await NextFrame{};
    }
}

Routine PayloadController::ChangeOwner() {
    constexpr double kSeconds = 0.3;
    for (double passed = 0; passed < kSeconds; passed += GetEngine().time.delta) {
        ShowPulse(static_cast<float>(passed / kSeconds));
        co_await NextFrame{};
    }
    // The loop ends without drawing its last step; this brings ring and spinner back to their
    // resting sizes.
    ShowPulse(1);
}

void PayloadController::ShowPulse(float part) const {
    constexpr float kLeast = 0.5f;
    const float pulse = Pulse(part);
    if (controlRing) {
        // The easing leaves the range from 0 to 1 near its ends, so the clamp holds the ring
        // between half and full size. At part 0.25 the pulse is 0.5, the ring 0.75 and the spinner
        // 1.5 times its size.
        const float size = std::clamp(1 - EaseInOut(pulse), 0.0f, 1.0f);
        controlRing->transform.SetLocalScale(ringScale_ * std::lerp(kLeast, 1.0f, size));
    }
    if (topSpinnerT) topSpinnerT->transform.SetLocalScale(glm::vec3(pulse + 1));
}

}  // namespace grindle
