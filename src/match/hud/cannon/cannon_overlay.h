#pragma once

#include "engine/ui/events/pointer_event.h"
#include "engine/ui/graphics/ui_image.h"
#include "foundation/core/ref.h"
#include "foundation/math/fvector.h"
#include "match/hud/level/world_view_play_linked.h"
#include "simulation/entities/entity.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class CanvasGroup;
class FollowCam;

// The place behind the weapon of the user's team: the camera looks at the arena from above, and the
// weapon fires at where he points. It closes by itself where there is no such weapon. The weapons
// of his hero rest, everything else on the HUD lies in front and works.
class CannonOverlay : public MatchPanel,
                      public PressHandler,
                      public DragHandler,
                      public ClickHandler {
  public:
    ButtonSymbol* QuitButton = nullptr;
    ButtonSymbol* FireButton = nullptr;
    SceneObject* AimTransform = nullptr;  // lies on the floor
    UiImage* CooldownFill = nullptr;
    SceneObject* Charging = nullptr;
    SceneObject* Charged = nullptr;

    void OnInjected() override;
    void OnUpdate() override;
    void OnDestroy() override;
    void OnPress(const PointerEvent& event) override { AimAt(event); }
    void OnRelease(const PointerEvent&) override {}
    void OnDragBegin(const PointerEvent& event) override { AimAt(event); }
    void OnDrag(const PointerEvent& event) override { AimAt(event); }
    void OnDragEnd(const PointerEvent&) override {}
    void OnClick(const PointerEvent&) override {}  // so that the mouse aims without firing the hero

    static constexpr auto Fields() {
        using C = CannonOverlay;
        return FieldsOf<&C::QuitButton, &C::FireButton, &C::AimTransform, &C::CooldownFill,
                        &C::Charging, &C::Charged>();
    }

  private:
    bool TakeCamera();
    void CoverWeapons();
    void OnQuitClicked(ButtonSymbol&) { Object().Destroy(); }
    void OnFireClicked(ButtonSymbol&);
    void AimAt(const PointerEvent& event);
    float Charge() const;

    Weak<FollowCam> followCam_;
    Ref<Entity> cannon_;
    Ref<Entity> followedBefore_;
    Weak<CanvasGroup> weapons_;
    FVector aimingPos_;
};

// The button that opens the cannon's place, seen where the user's team has a cannon and he a hero.
class CannonButton : public MatchPanel {
  public:
    ButtonSymbol* button = nullptr;
    CannonOverlay* overlay = nullptr;  // a prototype

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&CannonButton::button, &CannonButton::overlay>();
    }

  private:
    void OnClicked(ButtonSymbol&);

    Container* scope_ = nullptr;
    Weak<SceneObject> opened_;
};

}  // namespace grindle
