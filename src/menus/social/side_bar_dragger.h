#pragma once

#include "engine/tweens/tween.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/events/key_handler.h"
#include "engine/ui/events/pointer_event.h"
#include "engine/ui/ui_rect.h"
#include "foundation/signals/signal.h"

namespace grindle {

class Device;

// A drawer at the left edge of the screen, which follows the finger and snaps open or closed. A tap
// on what it is dragged by does it, too. What is in it rests while it is closed. An open one lies
// in front of everything beside it, also for the keys.
class SideBarDragger : public Component, public KeyHandler {
  public:
    // Tells a drawer what fingers do to an element.
    class DragComponent : public Component, public DragHandler, public ClickHandler {
      public:
        Signal<const PointerEvent&> DragStarted;
        Signal<const PointerEvent&> DragUpdated;
        Signal<const PointerEvent&> DragEnded;
        Signal<const PointerEvent&> Clicked;

        void OnDragBegin(const PointerEvent& event) override { DragStarted.Dispatch(event); }
        void OnDrag(const PointerEvent& event) override { DragUpdated.Dispatch(event); }
        void OnDragEnd(const PointerEvent& event) override { DragEnded.Dispatch(event); }
        void OnClick(const PointerEvent& event) override { Clicked.Dispatch(event); }
    };

    std::vector<SceneObject*> dragAreas;
    float widthOffset = 0;     // how much of it is seen while it is closed
    bool stretchFull = false;  // as wide as its parent, but for widthOffset
    float openEaseSecs = 0.3f;
    float closeEaseSecs = 0.2f;
    Ease openCloseEasing = Ease::OutElastic;
    float smoothBounding = 75;                 // of the way beyond the open position, half is gone
    bool allowFullScreenPortrait = false;      // the device may be turned while it is open
    CanvasGroup* draggingAlphaFade = nullptr;  // as visible as the drawer
    std::vector<SceneObject*> Contents;
    std::vector<CanvasGroup*> Behind;  // goes as the drawer comes, for nobody looks at both

    bool IsOpen() const { return isOpen_; }
    void Open();
    void Close();
    void CloseImmediately();
    void Toggle() { isOpen_ ? Close() : Open(); }

    void AddDragger(SceneObject& target);
    // Moves to where a finger wants it. Beyond its ends it lags behind, unless that is clamped.
    void SetAnchorX(float position, bool hardClamped);
    float AnchorX() const { return anchorX_; }

    bool Owns(Key) const override { return isOpen_; }
    void OnStruck(Key key) override {
        if (key == Key::Escape) Close();
    }

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnStart() override;
    void OnLateUpdate() override;
    void OnDisable() override;

    static constexpr auto Fields() {
        using S = SideBarDragger;
        return FieldsOf<&S::dragAreas, &S::widthOffset, &S::stretchFull, &S::openEaseSecs,
                        &S::closeEaseSecs, &S::openCloseEasing, &S::smoothBounding,
                        &S::allowFullScreenPortrait, &S::draggingAlphaFade, &S::Contents>();
    }

  private:
    void OnDragStarted(const PointerEvent& event);
    void OnDragUpdated(const PointerEvent& event);
    void OnDragEnded(const PointerEvent& event);
    void OnTapped(const PointerEvent&);

    void FollowWidth();
    void Fade() const;
    TweenPtr SlideTo(float x, float seconds);
    void SetContentActive(bool active);
    void CatchTouches(bool active);
    void AllowPortrait(bool allowed);
    float Scale() const;  // pixels of a unit

    Device* device_ = nullptr;
    UiRect* rect_ = nullptr;
    float anchorX_ = 0;  // as the finger wants it
    float closedAnchorX_ = 0;
    float stretchWidth_ = 0;
    float dragStartedPosX_ = 0;
    TweenPtr slide_;
    SceneObject* touchTrap_ = nullptr;
    bool isOpen_ = false;
    bool isDragging_ = false;
    bool contentsActive_ = false;
    bool portraitAllowed_ = false;
};

}  // namespace grindle
