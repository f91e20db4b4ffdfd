/*
 * Keeps a hole over one button, passes presses through it and ends when the button is clicked
 * there, vanishes or stays out of reach. Highlight starts it and has to run before the first late
 * update. From then on each late update first checks whether another dialog has come to the front,
 * and follows the button only if none has. While the overlay is in front it holds a token that
 * locks closing dialogs from the background; Close gives it back and tells the listeners of
 * LightBoxClosed.
 */
#include "gameui/guidance/lightbox_tutorial_overlay.h"

#include "config/meta/tutorials.h"
#include "engine/frame/engine.h"
#include "engine/ui/controls/scroll_view.h"
#include "gameui/guidance/tutorial_lightbox.h"
#include "gameui/root/root_ui.h"
#include "meta/profile/player_tutorial.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/controls/struck_button.h"
#include "uikit/tracking/scroll_positions.h"

namespace grindle {

// --- The hole

void LightboxTutorialButton::OnPress(const PointerEvent& event) {
    if (toForwardToButton_) toForwardToButton_->OnPress(event);
}
void LightboxTutorialButton::OnRelease(const PointerEvent& event) {
    if (toForwardToButton_) toForwardToButton_->OnRelease(event);
}
void LightboxTutorialButton::OnClick(const PointerEvent& event) {
    if (!toForwardToButton_) return;
    // The button gets its click before Clicked is sent, because Highlight ties Clicked to Close.
    toForwardToButton_->OnClick(event);
    Clicked.Dispatch();
}

// --- What lies around it

void LightboxTutorialOverlay::OnCreate() {
    // The sequence must not start by itself: UpdateTracking triggers it once the section lies over
    // the button.
    if (introAnimSequence) introAnimSequence->ActivationStyle = ActivationStyles::None;
}

void LightboxTutorialOverlay::Inject(Container& scope) {
    scope.Get(ui_, user_, lightboxes_);
}

void LightboxTutorialOverlay::Highlight(ButtonSymbol& button, const TutorialStep& step) {
    toTrackButton_ = &button;
    step_ = &step;
    // This listens to the button itself and not to the hole, so the step is marked however the
    // button comes to be clicked.
    pressed_ = Connection(button.Clicked, Bind<&LightboxTutorialOverlay::OnPressed>(this));
    if (clickableButton) {
        clickableButton->ForwardEvents(&button);
        clickableButton->Clicked.Add(Bind<&LightboxTutorialOverlay::Close>(this));
    }
    dialogOfButton_ = ui_->Dialogs().CurrentDialog();
    // The token is taken before tracking starts, since UpdateTracking may close the overlay at
    // once, and Close could not release a token taken later.
    dialogToken_ = ui_->Dialogs().CloseFromBackgroundLock.Retain();
    UpdateTracking();
}

// The lightbox makes way for a message that comes meanwhile, and is read first.
bool LightboxTutorialOverlay::MakesWay() {
    const QZBaseDialog* front = ui_->Dialogs().CurrentDialog();
    const bool isBehind = front && front != dialogOfButton_.Get();
    // A missing token means that the overlay was already behind. If that still holds, nothing has
    // changed; otherwise the token and the section are switched together.
    if (isBehind == !dialogToken_) return isBehind;
    dialogToken_ = isBehind ? nullptr : ui_->Dialogs().CloseFromBackgroundLock.Retain();
    SetActiveIfExists(sectionToStretch, !isBehind);
    return isBehind;
}

// Enter presses the button through the lightbox: it lies behind its hole, where no click meets it.
void LightboxTutorialOverlay::OnStruck(Key key) {
    if (key != Key::Enter || !clickableButton || !toTrackButton_) return;
    // A button with OnlyByHand does not answer to Enter.
    if (toTrackButton_->Object().Get<OnlyByHand>()) return;
    clickableButton->OnPress({});
    clickableButton->OnRelease({});
    clickableButton->OnClick({});
}

void LightboxTutorialOverlay::OnPressed(ButtonSymbol&) {
    if (step_->markFinishedOnPress) user_->Profile.Tutorial.MarkStepFinished(step_);
}

void LightboxTutorialOverlay::OnLateUpdate() {
    // While a message is in front tracking rests, so the time out of sight does not grow and a
    // button that is inactive meanwhile does not end the lightbox.
    if (!MakesWay()) UpdateTracking();
}

void LightboxTutorialOverlay::UpdateTracking() {
    const UiRect* button = toTrackButton_ && toTrackButton_->Object().Active()
                               ? toTrackButton_->Object().Get<UiRect>()
                               : nullptr;
    if (!button) return Close();
    // A button that nobody can reach must not be all that can be pressed.
    constexpr float kPatience = 1;
    // The view is scrolled only when the button is out of sight, so the player's own scrolling is
    // left alone while its middle can be seen.
    const bool isSeen = IsInSight(*button) || BringIntoSight(*button);
    // Any frame in sight starts the count again. With frames of half a second, the sum goes 0.5,
    // 1, 1.5, and the third closes the overlay, as 1 is not yet above the limit.
    secondsOutOfSight_ = isSeen ? 0 : secondsOutOfSight_ + GetEngine().time.realDelta;
    if (secondsOutOfSight_ > kPatience) return Close();

    const Rect area = AreaOf(*button);
    // An empty area is not stored, so the first placing and the intro wait until the button has a
    // size.
    if (area == lastArea_ || area.Empty()) return;
    lastArea_ = area;
    if (sectionToStretch) {
        // All anchors are in the middle, so the position counts from there, as the result of
        // AreaOf does.
        sectionToStretch->Place({.anchorMin = {0.5, 0.5},
                                 .anchorMax = {0.5, 0.5},
                                 .pivot = {0.5, 0.5},
                                 .anchoredPosition = area.Centre(),
                                 .sizeDelta = area.Size()});
        if (introAnimSequence && !std::exchange(playedAnimSequence_, true)) {
            introAnimSequence->OnTriggerSequence();
        }
    }
    // A button from (-100, -300) to (100, -240) has its centre at (0, -270), so arrowTop shows. A
    // centre at exactly 0 gets arrowBot.
    const bool isInLowerHalf = area.Centre().y < 0;
    SetActiveIfExists(arrowTop, isInLowerHalf);
    SetActiveIfExists(arrowBot, !isInLowerHalf);
}

// The area of an element in the space of the overlay, whose origin is the middle of the screen.
Rect LightboxTutorialOverlay::AreaOf(const UiRect& rect) const {
    const auto corners = rect.WorldCorners();
    const Transform& own = Object().transform;
    // Corners 0 and 2 lie opposite each other, so they span the whole rectangle.
    return {glm::vec2(own.PointToLocal(corners[0])), glm::vec2(own.PointToLocal(corners[2]))};
}

bool LightboxTutorialOverlay::IsInSight(const UiRect& button) const {
    const glm::vec2 middle = AreaOf(button).Centre();
    const auto* view = GetComponentInParents<ScrollView>(button.Object(), false);
    const UiRect* screen = Object().Get<UiRect>();
    // Only the middle counts, so a button cut off at its edge is still in sight. Inside a scroll
    // view the middle has to lie in the viewport, too.
    return (!screen || screen->Area().Contains(middle)) &&
           (!view || AreaOf(view->Viewport()).Contains(middle));
}

bool LightboxTutorialOverlay::BringIntoSight(const UiRect& button) const {
    auto* view = GetComponentInParents<ScrollView>(button.Object(), false);
    if (!view) return false;
    glm::vec2 position = view->Position();
    // An axis that the view does not scroll keeps its position.
    if (view->horizontal) position.x = ScrollPositionFor(*view, button, 0.5f, 0);
    if (view->vertical) position.y = ScrollPositionFor(*view, button, 0.5f, 1);
    // Motion left over from a swipe would otherwise carry the button away again.
    view->StopMoving();
    view->SetPosition(position);
    return IsInSight(button);
}

void LightboxTutorialOverlay::Close() {
    // Several paths lead here, such as the click and the tracking, but listeners must hear of the
    // end once.
    if (std::exchange(isClosed_, true)) return;
    // The lock is released before the signal, so that listeners do not find it still held by this
    // overlay.
    dialogToken_ = nullptr;
    Object().Destroy();
    lightboxes_->LightBoxClosed.Dispatch();
}

}  // namespace grindle
