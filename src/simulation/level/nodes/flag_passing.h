#pragma once

#include "foundation/core/ref.h"
#include "simulation/combat/weapon_plugin.h"

namespace grindle {

class LvlPickupFlagSpawnNode;
struct LvlPickupFlagSpawnTemplate;

// Lets the carrier of a flag throw it: the pass takes the place of its main weapon. All bots hunt
// the carrier, and a bot that carries plays for the objective alone.
class EntityFlagPassing : public Live, public IAbilityWeaponPlugin {
  public:
    EntityFlagPassing(LvlPickupFlagSpawnNode& node, const LvlPickupFlagSpawnTemplate& rules)
        : node_(node), rules_(rules) {}

    void SetEntity(Entity* newEntity);  // null: nobody carries

    bool GetSwappedWeaponAbility(WeaponTypeAssignment weapon,
                                 const AbilityTemplate*& ability) override;
    YesNoAuto CanUseWeapon(WeaponTypeAssignment weapon) override;
    bool UseWeapon(WeaponTypeAssignment weapon, FVector target, int startedFrame) override;
    bool StartUsingWeapon(WeaponTypeAssignment weapon) override;
    bool StopUsingWeapon(WeaponTypeAssignment weapon) override;

  private:
    void Detach();
    void Attach(Entity& carrier);
    void UseAbility(FVector target);
    void OnProducedAbility(CastData& cast);

    LvlPickupFlagSpawnNode& node_;
    const LvlPickupFlagSpawnTemplate& rules_;
    Ref<Entity> carrier_;
    bool used_ = false;  // a pass is on its way
};

}  // namespace grindle
