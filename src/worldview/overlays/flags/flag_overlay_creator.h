#pragma once

#include "scenekit/pools/pooled_reference.h"
#include "worldview/overlays/flags/abstract_flag_overlay.h"
#include "worldview/views/ability_vfx.h"

namespace grindle {

class GameRootUI;
class ScenoObjectPooling;

// Belongs to the effect of a carried flag: shows an overlay for as long as that lasts. Friends and
// foes may have different ones.
class FlagOverlayCreator : public Component, public IAbilityVfx, public IPoolableScenoObject {
  public:
    AbstractFlagOverlay* flagOverlay = nullptr;  // in place of those that the game's data names

    void Init(EntityView& producerView) override;
    void Init(const CastData&, FVector, EntityView& producerView, EntityView*) override {
        Init(producerView);
    }
    void RemoveOverlay();

    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnPoolSleep() override { RemoveOverlay(); }

    static constexpr auto Fields() { return FieldsOf<&FlagOverlayCreator::flagOverlay>(); }

  private:
    const AbstractFlagOverlay* Prototype(int team) const;

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    GameRootUI* ui_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    PooledReference overlay_;
    Ref<Entity> carrier_;
};

}  // namespace grindle
