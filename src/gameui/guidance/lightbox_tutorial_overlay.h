#pragma once

#include "engine/render/rect.h"
#include "engine/ui/events/key_handler.h"
#include "engine/ui/ui_rect.h"
#include "foundation/locks/qz_locker.h"
#include "foundation/signals/connection.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/dialogs/qz_base_dialog.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class RootUI;
class TutorialLightbox;
class UserProfile;
struct TutorialStep;

// The hole of a lightbox: whoever presses it presses the button that is seen through it.
class LightboxTutorialButton : public Component, public PressHandler, public ClickHandler {
  public:
    Signal<> Clicked;

    void ForwardEvents(ButtonSymbol* button) { toForwardToButton_ = button; }

    void OnPress(const PointerEvent& event) override;
    void OnRelease(const PointerEvent& event) override;
    void OnClick(const PointerEvent& event) override;

    static constexpr auto Fields() { return std::array<AuthoredField<Component>, 0>(); }

  private:
    Weak<ButtonSymbol> toForwardToButton_;
};

// Darkens the screen around one button, points at it and lets only it be pressed, by Enter as well,
// wherever it moves. It ends with that press, or with the button, and makes way for dialogs.
class LightboxTutorialOverlay : public Component, public KeyHandler {
  public:
    UiRect* sectionToStretch = nullptr;  // lies over the button
    LightboxTutorialButton* clickableButton = nullptr;
    UIAnimSequence* introAnimSequence = nullptr;
    SceneObject* arrowTop = nullptr;
    SceneObject* arrowBot = nullptr;

    void Highlight(ButtonSymbol& button, const TutorialStep& step);
    bool IsInFront() const { return dialogToken_ != nullptr; }

    bool Owns(Key) const override { return IsInFront(); }
    void OnStruck(Key key) override;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using L = LightboxTutorialOverlay;
        return FieldsOf<&L::sectionToStretch, &L::clickableButton, &L::introAnimSequence,
                        &L::arrowTop, &L::arrowBot>();
    }

  private:
    bool MakesWay();
    void UpdateTracking();
    Rect AreaOf(const UiRect& rect) const;
    bool IsInSight(const UiRect& button) const;
    bool BringIntoSight(const UiRect& button) const;
    void OnPressed(ButtonSymbol&);
    void Close();

    RootUI* ui_ = nullptr;
    UserProfile* user_ = nullptr;
    TutorialLightbox* lightboxes_ = nullptr;
    Weak<ButtonSymbol> toTrackButton_;
    const TutorialStep* step_ = nullptr;
    Connection pressed_;
    Weak<QZBaseDialog> dialogOfButton_;
    std::shared_ptr<QZLockToken> dialogToken_;  // while it is in front
    Rect lastArea_;
    float secondsOutOfSight_ = 0;
    bool playedAnimSequence_ = false;
    bool isClosed_ = false;
};

}  // namespace grindle
