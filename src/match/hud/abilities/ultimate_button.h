#pragma once

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/events/pointer_event.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "foundation/core/ref.h"

namespace grindle {

class Entity;
class EntityUltimateCharge;
class GameAssetLoader;
class HeroActions;

// How far the ultimate of the user's hero is charged, and whether it runs. A click with the mouse
// starts it; fingers have their own controls. A click that comes a little early is made up for.
class UltimateButton : public Component, public ClickHandler {
  public:
    SceneObject* ultimateReady = nullptr;
    SceneObject* ultimateActive = nullptr;
    UiImage* ultimateIcon = nullptr;
    UiImage* ultimateBackground = nullptr;
    UiImage* ultimateSlider = nullptr;
    UiImage* ultimateSlider2 = nullptr;        // follows the first slider
    SceneObject* ultimateVfxParent = nullptr;  // gets the weapon's effect while it is charged
    Label* debugUltimateProgress = nullptr;
    Colour IconColorEnabled;
    Colour IconColorDisabled;
    Colour BackgroundColorEnabled;
    Colour BackgroundColorDisabled;
    // The ends between which the sliders move.
    float fillStart = 0;
    float fillEnd = 1;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnLateUpdate() override;
    void OnClick(const PointerEvent& event) override;

    static constexpr auto Fields() {
        using U = UltimateButton;
        return FieldsOf<&U::ultimateReady, &U::ultimateActive, &U::ultimateIcon,
                        &U::ultimateBackground, &U::ultimateSlider, &U::ultimateSlider2,
                        &U::ultimateVfxParent, &U::debugUltimateProgress, &U::IconColorEnabled,
                        &U::IconColorDisabled, &U::BackgroundColorEnabled,
                        &U::BackgroundColorDisabled, &U::fillStart, &U::fillEnd>();
    }

  private:
    void UpdateSliders(const EntityUltimateCharge& ultimate, bool eases) const;
    void UpdateLook(const EntityUltimateCharge& ultimate) const;
    bool UseWeaponNow() const;
    void UpdateAutoTryAgain();

    const Entity* Hero() const;  // null once the user has another one than this button's

    GameAssetLoader* assets_ = nullptr;
    HeroActions* hero_ = nullptr;
    Ref<Entity> entity_;
    CanvasGroup* group_ = nullptr;
    SceneObject* vfx_ = nullptr;
    double autoTryAgainTime_ = -1;  // until when a click is tried again
    double lastClickTime_ = -1;
};

}  // namespace grindle
