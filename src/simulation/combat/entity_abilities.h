#pragma once

#include <memory>

#include "simulation/combat/ability_state.h"
#include "simulation/combat/cast_data.h"
#include "simulation/combat/weapon_plugin.h"
#include "simulation/entities/entity_component.h"

namespace grindle {

// What an entity can cast, and through which slots. Frame input, bots and the auto-attack use the
// weapon slots; outputs and effects cast abilities directly.
class EntityAbilities : public AbstractEntityComponent {
  public:
    const char* Name() const override { return "EntityAbilities"; }
    using AbstractEntityComponent::SetParent;
    void SetParent(Entity& parent) override;
    void Tick() override;
    void Retire() override;

    // --- Abilities

    // An ability's state is made when it is first asked for, and only inside frames.
    AbilityState& GetState(const AbilityTemplate& ability);
    AbilityState* TryGetState(const AbilityTemplate& ability) const;
    const List<AbilityState*>& CooldownBoundStates() const { return cooldownBoundStates_; }

    Locker UseLock;       // no ability starts through the weapon slots
    Locker CooldownLock;  // no timer of any ability counts
    FixedNumber CastSpeedMultiplier = FixedNumber::One;

    bool CanStartAbility(const AbilityTemplate* ability) const;
    // Starts the timers, and casts at once or after the pre-cast. `startedFrame` is the frame in
    // which a player pressed the button, 0 for everybody else; the way that the message took since
    // is taken off the timers. An area further away than the ability reaches comes nearer.
    bool StartAbility(const AbilityTemplate& ability, FVector target, ValueModifiers& modifiers,
                      int startedFrame, WeaponTypeAssignment weapon = WeaponTypeAssignment::None);
    // Casts an ability at once, without timers and locks.
    Ref<CastData> Cast(const AbilityTemplate& ability, FVector target, Entity* sourceProducer,
                       ValueModifiers* modifiers);

    void RegisterTargetingPlugin(ITargetingPlugin& plugin, Counted* owner) {
        targetingPlugins_.Add(plugin, owner);
    }
    void UnRegisterTargetingPlugin(ITargetingPlugin& plugin) { targetingPlugins_.Remove(plugin); }

    FastSignal<const AbilityTemplate&> StartedPreProduceAbility;  // by a start or a direct cast
    FastSignal<WeaponTypeAssignment> StartedPreProduceAbilityFromWeapon;
    FastSignal<CastData&> ProducedAbility;
    FastSignal<CastData&> ChildProducedAbility;                    // by what this entity spawned
    FastSignal<const AbilityTemplate&, bool> AbilityUsingChanged;  // its trigger is held
    FastSignal<const AbilityTemplate&, bool> AbilityOverheated;
    FastSignal<const AbilityTemplate&, int, int> ChargedCountChanged;
    FastSignal<const AbilityTemplate&> ReloadEvent;

    // The steps of a hit, in this order; the "Pre" ones may change its numbers.
    FastSignal<CastData&, CastDataTarget&> PreProduceDamage;
    FastSignal<CastData&, CastDataTarget&> PreReceiveDamage;
    FastSignal<CastData&, CastDataTarget&> PostProducedDamage;
    FastSignal<CastData&, CastDataTarget&> PostReceiveDamage;
    FastSignal<CastData&, CastDataTarget&> ChildPostProducedDamage;

    // The last cast that hurt the entity: at its death, the one that killed it.
    void ReceivedDeadlyCastData(CastData& cast);
    void ClearReceivedDeadlyCastData() { lastDeadlyCast_ = nullptr; }
    CastData* LastReceivedDeadlyCastData() const { return lastDeadlyCast_; }
    FixedNumber LastReceivedDeadlyCastDataTime() const { return lastDeadlyCastTime_; }
    Entity* TryGetRecentAttacker(FixedNumber maxRecencySecs) const;

    // --- Weapon slots

    void RegisterWeaponPlugin(IAbilityWeaponPlugin& plugin, Counted* owner, bool toFront) {
        weaponPlugins_.Add(plugin, owner, toFront);
    }
    bool UnRegisterWeaponPlugin(IAbilityWeaponPlugin& plugin) {
        return weaponPlugins_.Remove(plugin);
    }

    const AbilityTemplate* GetCurrentWeaponAbility(WeaponTypeAssignment weapon) const;
    Ref<ValueModifiers> GetCurrentWeaponModifiers(WeaponTypeAssignment weapon) const;
    bool CanUseWeapon(WeaponTypeAssignment weapon) const;
    bool UseWeapon(WeaponTypeAssignment weapon, FVector target, int startedFrame);
    // A held trigger fires again whenever the ability is ready.
    void StartUsingWeapon(WeaponTypeAssignment weapon);
    void StopUsingWeapon(WeaponTypeAssignment weapon);
    // Holds an ability's trigger; `weapon` is the slot that will let it go.
    void StartUsingAbility(const AbilityTemplate& ability, WeaponTypeAssignment weapon);
    FixedNumber LastWeaponStartedTime;
    // What a slot started last, whatever stood in for its own ability; null before the first time.
    const AbilityTemplate* LastStartedWith(WeaponTypeAssignment weapon) const;

    // The slot that the hero aims with; some slow it down.
    WeaponTypeAssignment ActiveAimingWeapon() const { return activeAimingWeapon_; }
    void SetActiveAimingWeapon(WeaponTypeAssignment weapon);
    // Tells the new slot's ability, the previous slot and the new one.
    FastSignal<const AbilityTemplate*, WeaponTypeAssignment, WeaponTypeAssignment>
        ActiveAimingWeaponChanged;

    enum class AimingUltimateWeaponState { None, Start, Stop };
    // For the views, when the aiming slot changes: whether the hero begins or ends to aim its
    // ultimate, and with which ability.
    std::pair<AimingUltimateWeaponState, const AbilityTemplate*> GetAimingUltimateWeaponState(
        WeaponTypeAssignment previous, WeaponTypeAssignment current) const;

  private:
    void TickState(AbilityState& state);
    FixedNumber GetLag(const AbilityState& state, int startedFrame) const;
    void Overheat(AbilityState& state);
    Ref<CastData> CastInternal(const AbilityTemplate& ability, FVector target,
                               Entity* sourceProducer, ValueModifiers* modifiers, int frame);
    void FindTargets(CastData& cast, int frame);
    void DoPostCastLocking(AbilityState& state);
    void CheckReloadEvent(const AbilityTemplate& ability);
    void OnChargedCountChanged(AbilityState& state, int before, int after);
    bool CanReloadWithCharges(const AbilityState& state, int before, int after) const;
    void TryAddCooldownBoundState(WeaponTypeAssignment weapon);
    void StopHolding(AbilityState& state);

    List<std::unique_ptr<AbilityState>> states_;  // in the order they were made
    List<AbilityState*> cooldownBoundStates_;
    List<std::pair<WeaponTypeAssignment, const AbilityTemplate*>> lastStarted_;
    PluginList<IAbilityWeaponPlugin> weaponPlugins_;
    PluginList<ITargetingPlugin> targetingPlugins_;
    Ref<CastData> lastDeadlyCast_;
    FixedNumber lastDeadlyCastTime_;
    WeaponTypeAssignment activeAimingWeapon_ = WeaponTypeAssignment::None;
    LockToken aimMoveSpeedToken_;
};

}  // namespace grindle
