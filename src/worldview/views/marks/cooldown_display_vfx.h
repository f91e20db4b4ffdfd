#pragma once

#include "engine/ui/graphics/ui_image.h"
#include "worldview/views/ability_vfx.h"
#include "worldview/views/entity_view.h"

namespace grindle {

class AbilityState;
class WorldSpaceUI;

// Over an entity: whether one of its abilities cools down, and how far that has come.
class CooldownDisplayVfx : public Component, public IAbilityVfx {
  public:
    int cooldownIndex = 0;  // the ring that the ability says it belongs to
    SceneObject* onCooldown = nullptr;
    UiImage* fillImage = nullptr;

    bool VfxsCanStack() const override { return true; }
    void Init(EntityView& producerView) override;
    void Init(const CastData&, FVector, EntityView& producerView, EntityView*) override {
        Init(producerView);
    }

    void Inject(Container& scope) override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using C = CooldownDisplayVfx;
        return FieldsOf<&C::cooldownIndex, &C::onCooldown, &C::fillImage>();
    }

  private:
    const AbilityState* FindState() const;

    WorldSpaceUI* worldUi_ = nullptr;
    Weak<EntityView> entityView_;
};

}  // namespace grindle
