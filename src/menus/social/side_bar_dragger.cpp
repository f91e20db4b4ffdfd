/*
 * Moves a drawer along x between a closed anchor, derived from its width, and the open one at 0. A
 * drag places it directly through SetAnchorX, while opening and closing hand it to a tween through
 * SlideTo. The contents are switched on before it moves out and off after it has slid back. The
 * fade is read in each late update from the place actually shown, so it follows finger and tween
 * alike.
 */
#include "menus/social/side_bar_dragger.h"

#include <algorithm>
#include <cmath>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/services/device.h"
#include "engine/tweens/properties.h"
#include "engine/ui/canvas/canvas.h"
#include "foundation/logging/logger.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/graphics/touchable.h"

namespace grindle {
namespace {
constexpr float kOpenAnchorX = 0;
}

// The contents of the drawer are switched off before they wake.
void SideBarDragger::OnCreate() {
    rect_ = Object().Get<UiRect>();
    SetAllActive(false, Contents);
}

void SideBarDragger::Inject(Container& scope) {
    scope.Get(device_);
}

void SideBarDragger::OnStart() {
    for (SceneObject* area : dragAreas) AddDragger(*area);
    if (stretchFull) return FollowWidth();
    // With a width of 300 and a widthOffset of 20 the closed anchor is -280.
    closedAnchorX_ = widthOffset - rect_->Size().x;
    CloseImmediately();
}

void SideBarDragger::AddDragger(SceneObject& target) {
    auto& drags = AddMissingComponent<DragComponent>(target);
    drags.DragStarted.AddUnique(Bind<&SideBarDragger::OnDragStarted>(this));
    drags.DragUpdated.AddUnique(Bind<&SideBarDragger::OnDragUpdated>(this));
    drags.DragEnded.AddUnique(Bind<&SideBarDragger::OnDragEnded>(this));
    drags.Clicked.AddUnique(Bind<&SideBarDragger::OnTapped>(this));
}

// --- Where the drawer is

void SideBarDragger::SetAnchorX(float position, bool hardClamped) {
    if (hardClamped) position = std::clamp(position, closedAnchorX_, kOpenAnchorX);
    // The position is kept as the finger wants it, before any lag, so that later moves add up to
    // the finger's way and not to the softened one.
    anchorX_ = position;
    float x = position;
    if (position > kOpenAnchorX) {
        const float over = std::min(position - kOpenAnchorX, smoothBounding);
        const float left = 1 - over / smoothBounding;
        // With a smoothBounding of 75, a position of 15 gives over 15 and left 0.8, so x is about
        // 13.6. From 75 on, x stays at 37.5.
        x = kOpenAnchorX + over * std::min(1.0f, std::pow(left, 4.0f) + 0.5f);
    } else if (position < closedAnchorX_) {
        x = closedAnchorX_ + (position - closedAnchorX_) * 0.5f;
    }
    rect_->SetAnchoredPosition({x, rect_->AnchoredPosition().y});
}

TweenPtr SideBarDragger::SlideTo(float x, float seconds) {
    // The target is stored at once, ahead of the tween. A drag that interrupts the slide therefore
    // has to read the real place from the rect again.
    anchorX_ = x;
    if (slide_) slide_->Kill();
    slide_ = GetEngine().tweens.Start(To(AnchoredPlaceOf(*rect_), {x, rect_->AnchoredPosition().y},
                                         {.seconds = seconds, .ease = openCloseEasing}));
    return slide_;
}

void SideBarDragger::Open() {
    SetContentActive(true);
    isOpen_ = true;
    SlideTo(kOpenAnchorX, openEaseSecs);
}

void SideBarDragger::Close() {
    isOpen_ = false;
    AllowPortrait(false);
    // The contents stay on while they slide out of sight. IsOpen() is false from the start of the
    // slide, so the keys are given up before it ends.
    SlideTo(closedAnchorX_, closeEaseSecs)->onComplete.push_back([this] {
        SetContentActive(false);
    });
}

void SideBarDragger::CloseImmediately() {
    isOpen_ = false;
    if (slide_) slide_->Kill();
    SetAnchorX(closedAnchorX_, false);
    SetContentActive(false);
}

// The drawer is fitted when the window, or whatever it lies in, has another size.
void SideBarDragger::FollowWidth() {
    const float width = rect_->Parent() ? rect_->Parent()->Size().x : 0;
    // Going on with an unchanged width would restart the opening tween in each frame.
    if (width == std::exchange(stretchWidth_, width)) return;
    // A parent 1000 wide and a widthOffset of 50 give a width of 950 and a closed anchor of -950.
    rect_->SetSize(0, width - widthOffset);
    closedAnchorX_ = widthOffset - width;
    isOpen_ ? Open() : CloseImmediately();
}

void SideBarDragger::OnLateUpdate() {
    if (stretchFull) FollowWidth();
    if (draggingAlphaFade) Fade();
}

void SideBarDragger::Fade() const {
    constexpr float kUnseen = 0.005f;
    const float way = kOpenAnchorX - closedAnchorX_;
    const float gone = rect_->AnchoredPosition().x - closedAnchorX_;
    // Closed at -280 and now at -70, the drawer has come 210 of 280 units: alpha is 0.75 and what
    // lies behind gets 0.25. The clamp absorbs places beyond either end, and a drawer with no way
    // to go counts as unseen.
    draggingAlphaFade->alpha = way > 0 ? std::clamp(gone / way, 0.0f, 1.0f) : 0;
    draggingAlphaFade->Object().SetActive(draggingAlphaFade->alpha >= kUnseen);
    for (CanvasGroup* group : Behind) group->alpha = 1 - draggingAlphaFade->alpha;
}

// --- Fingers

float SideBarDragger::Scale() const {
    const auto* canvas = GetComponentInParents<Canvas>(Object(), true);
    return canvas ? canvas->Scale() : 1;
}

void SideBarDragger::OnDragStarted(const PointerEvent& event) {
    SetContentActive(true);
    isDragging_ = true;
    dragStartedPosX_ = event.pressed.x;
    anchorX_ = rect_->AnchoredPosition().x;  // the drawer may have been on its way
    if (slide_) slide_->Kill();
}

void SideBarDragger::OnDragUpdated(const PointerEvent& event) {
    if (isDragging_) SetAnchorX(anchorX_ + event.moved.x / Scale(), false);
}

void SideBarDragger::OnDragEnded(const PointerEvent& event) {
    constexpr float kShareThatDecides = 0.1f;
    if (!std::exchange(isDragging_, false)) return;
    const float moved = (event.position.x - dragStartedPosX_) / Scale();
    const float threshold = kShareThatDecides * std::abs(kOpenAnchorX - closedAnchorX_);
    // With a closed anchor of -280 the threshold is 28 units. A move of 40 opens, one of -40
    // closes, and one of 10 returns to isOpen_, which a drag leaves untouched.
    const bool opens = std::abs(moved) > threshold ? moved > 0 : isOpen_;
    opens ? Open() : Close();
}

void SideBarDragger::OnTapped(const PointerEvent&) {
    // With the flag down, a drag end that arrives after the tap cannot decide a second time.
    isDragging_ = false;
    Toggle();
}

// --- What is in the drawer

void SideBarDragger::SetContentActive(bool active) {
    if (active == std::exchange(contentsActive_, active)) return;
    SetAllActive(active, Contents);
    CatchTouches(active && stretchFull && !draggingAlphaFade);
    if (active || allowFullScreenPortrait) AllowPortrait(active);
}

// Touches are caught beside an open drawer: nothing fades the menu behind it, but it must not be
// pressed by mistake.
void SideBarDragger::CatchTouches(bool active) {
    constexpr float kBeyond = 10;
    // The trap is made at the first need, then kept and switched on and off. As first sibling it
    // lies behind the contents. A widthOffset of 50 makes it 120 units larger than the drawer on
    // both axes.
    if (active && !touchTrap_) {
        touchTrap_ = &GetEngine().Create("touchBlocker", &Object());
        touchTrap_->SetSiblingIndex(0);
        const float beyond = std::abs(widthOffset) + kBeyond;
        touchTrap_->Add<UiRect>().Place(
            {.anchorMin = {0, 0}, .anchorMax = {1, 1}, .sizeDelta = glm::vec2(2 * beyond)});
        touchTrap_->Add<Touchable>();
        // As a drag area the trap also takes taps, so touching beside an open drawer closes it.
        AddDragger(*touchTrap_);
    }
    SetActiveIfExists(touchTrap_, active);
}

void SideBarDragger::AllowPortrait(bool allowed) {
    // The last answer is remembered, so the device is asked just when it changes.
    if (!allowFullScreenPortrait || allowed == std::exchange(portraitAllowed_, allowed)) return;
    const glm::ivec2 screen = GetEngine().stage.screen.size;
    Logger::InfoCh("SideBarDragger", allowed ? "Allowing" : "Disallowing", "portrait mode at",
                   screen.x, screen.y);
    device_->Ask("rotate", allowed);
}

void SideBarDragger::OnDisable() {
    AllowPortrait(false);
}

}  // namespace grindle
