#pragma once

#include "engine/ui/graphics/ui_image.h"
#include "scenekit/pools/pooled_reference.h"
#include "simulation/effects/effect_group.h"
#include "worldview/views/ability_vfx.h"
#include "worldview/views/entity_view.h"

namespace grindle {

class GameWorld;
class ScenoObjectPooling;
class WorldSpaceUI;
struct GameFeatures;

// A ring over somebody with a mark on him, that runs out with it.
class WorldSpaceEffectLifeUIRing : public Component, public IPoolableScenoObject {
  public:
    UiImage* ring = nullptr;

    void Track(EntityView& entityView, EffectGroup& effectGroup);

    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnPoolSleep() override { effectGroup_ = nullptr; }
    void OnDestroy() override { effectGroup_ = nullptr; }

    static constexpr auto Fields() { return FieldsOf<&WorldSpaceEffectLifeUIRing::ring>(); }

  private:
    GameFeatures* features_ = nullptr;
    Weak<EntityView> entityView_;
    Ref<EffectGroup> effectGroup_;
};

// Belongs to the mark that a hero's automatic attack leaves on its targets. Only the user sees his
// own.
class TargettedAutoAttackView : public Component, public IAbilityVfx {
  public:
    WorldSpaceEffectLifeUIRing* worldUiPrototype = nullptr;
    bool showUserTrackedOnly = false;  // otherwise nothing of the effect is seen

    bool VfxsCanStack() const override { return true; }
    void Init(EntityView& producerView) override;
    void Init(const CastData&, FVector, EntityView&, EntityView*) override {}

    void Inject(Container& scope) override;
    void OnDisable() override;

    static constexpr auto Fields() {
        return FieldsOf<&TargettedAutoAttackView::worldUiPrototype,
                        &TargettedAutoAttackView::showUserTrackedOnly>();
    }

  private:
    EffectGroup* FindMarkOfUser(const Entity& marked) const;

    GameWorld* world_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    WorldSpaceUI* worldUi_ = nullptr;
    PooledReference uiRing_;
};

}  // namespace grindle
