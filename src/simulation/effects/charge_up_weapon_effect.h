#pragma once

#include "config/gameplay/effects_weapons.h"
#include "simulation/effects/charge_up.h"

namespace grindle {

// A weapon whose shot grows with the time it is held. A short tap throws a projectile instead, and
// a charged shot along that projectile sets it off.
class ChargeUpWeaponEffect : public AbstractEntityEffect<ChargeUpWeaponEffectTemplate>,
                             public IAbilityWeaponPlugin {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "ChargeUpWeaponEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;
    void End() override;

    bool GetSwappedWeaponAbility(WeaponTypeAssignment weapon,
                                 const AbilityTemplate*& ability) override;
    bool GetSwappedWeaponModifiers(WeaponTypeAssignment weapon,
                                   Ref<ValueModifiers>& modifiers) override;
    bool UseWeapon(WeaponTypeAssignment weapon, FVector target, int startedFrame) override;
    bool StartUsingWeapon(WeaponTypeAssignment weapon) override;
    bool StopUsingWeapon(WeaponTypeAssignment weapon) override;

  private:
    bool CanTriggerFlickNow() const;
    bool IsFlickProjectileAlive() const { return flickProjectile_ && flickProjectile_->IsActive(); }
    void OnRelease();
    void FireFlickProjectile();
    void FireChargedWeapon(FixedNumber fraction);
    bool Passes(const CastData& shot, const Entity& projectile) const;
    void TryHitFlickProjectile(const CastData& shot);
    void HitOthers(const CastData& shot, const CastData& hit);

    ChargeUp charge_;
    const AbilityTemplate* flickAbility_ = nullptr;
    AbilityState* flickState_ = nullptr;  // shows the same charge
    Ref<Entity> flickProjectile_;
    int lastReleasedFrame_ = 0;
    bool wasHoldingDown_ = false;
};

}  // namespace grindle
