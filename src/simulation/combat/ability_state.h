#pragma once

#include "config/gameplay/enums.h"
#include "config/modifiers/value_modifiers.h"
#include "foundation/core/ref.h"
#include "foundation/locks/locker.h"
#include "foundation/math/fvector.h"
#include "foundation/signals/fast_signal.h"

namespace grindle {

class Entity;
struct AbilityTemplate;
struct CastLockingTemplate;

// One ability of one entity: its timers, charges and heat, and the cast that waits for its
// pre-cast. At most one timer counts in any frame: post-cast, then the cooldown's delay, then the
// cooldown.
class AbilityState : public Live, public InBlockStore {
  public:
    AbilityState(Entity& owner, const AbilityTemplate& ability);

    Entity& Owner;
    const AbilityTemplate& Template;
    const int NumberOfExtraCharges;  // beyond the first, which is the cooldown itself

    FixedNumber PreCastLeft;
    FixedNumber PostCastLeft;
    FixedNumber CooldownLeft;
    FixedNumber CooldownDelayLeft;
    int ChargedCount = 0;
    int ReadySinceFrame;  // the first one after all that held it up
    FastSignal<AbilityState&, int, int> ChargedCountChanged;  // count before and after
    bool HoldingDown = false;
    WeaponTypeAssignment HeldWith = WeaponTypeAssignment::None;  // the slot whose trigger that is

    // Weapons that overheat: the heat is in seconds of firing, and at HeatUpTime the weapon jams.
    FixedNumber HeatUpTime() const;
    const FixedNumber HeatUpJamTime;
    const FixedNumber HeatUpJamResumeAt;
    const FixedNumber HeatUpRecovery;
    FixedNumber Heat;
    bool HasHeatUp() const { return HeatUpTime() > 0; }
    bool IsNowJammed() const { return Heat >= HeatUpTime(); }
    // Heats the weapon up; returns whether it jammed now.
    bool AddHeat();

    // While an effect lets the weapon charge, it counts the timers itself, and the full charge
    // stands in for HeatUpTime. Of several effects the last one says how much that is.
    void StartCharging(const void* effect, FixedNumber fullCharge);
    void StopCharging(const void* effect);
    bool IsCharging() const { return !charging_.empty(); }

    Ref<ValueModifiers> QueuedModifiers;
    FVector QueuedTargetPosition;
    FVector QueuedFacing;

    // Counts one timer down; false when nothing is left to count.
    bool TickCooldowns(FixedNumber deltaTime);
    void ChangeChargedCount(int amount);
    FixedNumber Cooldown() const;
    bool ReadyToFire(bool allowFlexableLagtime) const;
    bool Casting() const { return (PreCastLeft > 0 || PostCastLeft > 0) && !HasHeatUp(); }
    bool CoolingDown() const;
    // These times are for cooldown rings and buttons.
    FixedNumber TotalTime() const;
    FixedNumber TotalLeft() const { return PreCastLeft + PostCastLeft + CooldownLeft; }
    FixedNumber DisplayProgress() const;

    // What the entity may not do while it casts.
    void UpdateLocking(const CastLockingTemplate* locking);
    void RemoveLocking();
    void Clean();

  private:
    FixedNumber Modified(const Box<ModifiableValue>& value) const;

    const FixedNumber heatUpTime_;
    struct Charging {
        const void* effect;
        FixedNumber fullCharge;
    };
    List<Charging> charging_;
    LockToken aimLock_;
    LockToken movementLock_;
    LockToken abilityLock_;
    LockToken facingLock_;
};

}  // namespace grindle
