/*
 * Switches between the match clock and the overtime banner. The event of entering overtime only
 * sets two flags, and the late update after it starts the banner's animation and, if it was news,
 * the big text and the sound. Which of the two is visible is decided anew in each late update,
 * apart from that animation.
 */
#include "match/hud/payload/level_hud_tug_of_war_clock.h"

#include <utility>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "foundation/text/qz_lang.h"
#include "gameui/texts/full_text_ui.h"
#include "match/hud/level/clock_text.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_rules.h"

namespace grindle {

void LevelHudTugOfWarClock::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    scope.Get(fullText_);
    payloadManager_ = world_->FindComponent<LevelPayloadManager>();
}

void LevelHudTugOfWarClock::OnInjected() {
    SetActiveIfExists(overtimeHolder, false);
    overtime_ = Connection(world_->Rules->OvertimeEntered,
                           Bind<&LevelHudTugOfWarClock::OnOvertimeEntered>(this));
}

// Overtime is no news to a player who only catches up with it.
void LevelHudTugOfWarClock::OnOvertimeEntered() {
    hasEntered_ = true;
    // Judged at the moment of the event, since the match may have caught up or been paused by the
    // time the late update reads it.
    isNews_ = world_->IO->CaughtUpToLive() && !world_->IO->FramesPaused();
}

void LevelHudTugOfWarClock::OnLateUpdate() {
    if (!payloadManager_ || !timeLeftTxt) return;
    // Taking the flag back here makes the entrance play once for each event and not in every frame
    // of overtime.
    if (std::exchange(hasEntered_, false)) ShowOvertime();
    // Only the contested mode can pause: there the clock returns while nobody fights for the cart,
    // and the banner comes back with the fight.
    const bool isPaused =
        payloadManager_->IsInContestedOvertimeMode() && !payloadManager_->IsKartInContestedState();
    // Without a banner object this stays false, so the clock remains visible through overtime.
    const bool showsBanner = overtimeHolder && world_->Rules->IsInOvertime() && !isPaused;
    SetActiveIfExists(overtimeHolder, showsBanner);
    timeLeftTxt->Object().SetActive(!showsBanner);
    if (!showsBanner) timeLeftTxt->SetText(ClockText(*world_->Rules));
}

void LevelHudTugOfWarClock::ShowOvertime() {
    constexpr double kSeconds = 0.5;
    // Only the text and the sound depend on news. The banner below fades in for a player who is
    // catching up as well.
    if (isNews_) {
        fullText_->Show(QZLang::Tran("hud-overtime-big"));
        GetEngine().audio.Post("overtime");
    }
    if (!overtimeHolder) return;
    Tweens& tweens = GetEngine().tweens;
    const Property<float> alpha{overtimeHolder, [this] { return overtimeHolder->alpha; },
                                [this](float value) { overtimeHolder->alpha = value; }};
    tweens.Start(FromTo(alpha, 0, 1, {.seconds = kSeconds}));
    if (overTimeText && payloadManager_->IsInContestedOvertimeMode()) {
        overTimeText->SetText(QZLang::Tran("hud-overtime-halted"));
    }
    auto* banner = overtimeHolder->Object().Get<UiRect>();
    if (!overtimeResizeRect || !banner) return;
    const Property<glm::vec2> size{banner, [banner] { return banner->Size(); },
                                   [banner](glm::vec2 to) {
                                       // Axis 0 is the width and axis 1 the height.
                                       banner->SetSize(0, to.x);
                                       banner->SetSize(1, to.y);
                                   }};
    // The banner's present size is read here as the end value, before the tween begins to change
    // it, so it grows or shrinks from the other rect to its own layout.
    tweens.Start(FromTo(size, overtimeResizeRect->Size(), banner->Size(), {.seconds = kSeconds}));
}

}  // namespace grindle
