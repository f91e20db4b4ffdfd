/*
 * Keeps timers, charges and heat for an entity's abilities and turns starts into casts. A start
 * sets the timers, then casts at once or queues target, facing and modifiers until later ticks
 * have used up the pre-cast. Both ways, and the direct cast that skips the timers, meet in
 * CastInternal, which makes the cast record, finds its targets and deploys it. The states are
 * shared by all of these, so two slots with the same ability also share its cooldown.
 */
#include "simulation/combat/entity_abilities.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "simulation/combat/entity_auto_attack.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/combat/world_ability_targeting.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/entity_position.h"
#include "simulation/io/world_io.h"

namespace grindle {
namespace {

// Takes the amount off a timer, as far as that goes, and leaves the rest for the next one.
void DeductRemaining(FixedNumber& timer, FixedNumber& amount) {
    // A lag of 0.3 against a timer of 0.2 empties the timer and leaves 0.1. A timer at or below
    // zero takes nothing from the amount.
    const FixedNumber taken = FixedMath::Clamp(timer, FixedNumber::Zero, amount);
    timer -= taken;
    amount -= taken;
}

FVector PulledBack(FVector target, FVector from, FixedNumber reach) {
    const FVector way = target - from;
    // A target 12 away with a reach of 8 moves to the point 8 away in the same direction. The way
    // is normalized only when it is longer than the reach, so it has a direction then.
    return way.SqrMagnitude() <= reach * reach ? target : from + way.Normalized() * reach;
}

}  // namespace

// Reads the slots' abilities from the gear, which must be in place by now. The states are made
// here ahead of use, so that Tick keeps their ready frames up to date before the first start.
void EntityAbilities::SetParent(Entity&) {
    for (const EnumType::Member& slot : TypeOf(WeaponTypeAssignment()).members) {
        const auto weapon = static_cast<WeaponTypeAssignment>(slot.value);
        if (const auto* ability = entity->Gear->GetBaseWeaponAbility(weapon)) GetState(*ability);
    }
    if (CharacterTemplate()) {
        for (auto weapon : {WeaponTypeAssignment::Primary, WeaponTypeAssignment::Secondary,
                            WeaponTypeAssignment::Tertiary}) {
            TryAddCooldownBoundState(weapon);
        }
    }
    if (Template().autoAttack != WeaponTypeAssignment::None &&
        entity->Gear->GetBaseWeaponAbility(Template().autoAttack)) {
        entity->AddComponent(std::make_unique<EntityAutoAttack>());
    }
}

// Lets go of casts, modifiers and plugins but keeps the states, since cooldownBoundStates_ points
// into them.
void EntityAbilities::Retire() {
    lastDeadlyCast_ = nullptr;
    weaponPlugins_.Clear();
    targetingPlugins_.Clear();
    for (const auto& state : states_) state->QueuedModifiers = nullptr;
}

AbilityState* EntityAbilities::TryGetState(const AbilityTemplate& ability) const {
    for (const auto& state : states_) {
        // Compared by address: an ability is the same only if it is the same template object.
        if (&state->Template == &ability) return state.get();
    }
    return nullptr;
}

AbilityState& EntityAbilities::GetState(const AbilityTemplate& ability) {
    if (AbilityState* known = TryGetState(ability)) return *known;
    World->IO->AssertTicking();
    // Each state has its own allocation, so references to it survive when the list grows, even in
    // the middle of a tick.
    states_.push_back(std::make_unique<AbilityState>(*entity, ability));
    AbilityState& state = *states_.back();
    state.ChargedCountChanged.Add(Bind<&EntityAbilities::OnChargedCountChanged>(this));
    return state;
}

void EntityAbilities::TryAddCooldownBoundState(WeaponTypeAssignment weapon) {
    const AbilityTemplate* ability = entity->Gear->GetBaseWeaponAbility(weapon);
    if (!ability) return;
    AbilityState* state = &GetState(*ability);
    // Slots that share an ability share its state, which is listed once.
    for (const AbilityState* known : cooldownBoundStates_) {
        if (known == state) return;
    }
    cooldownBoundStates_.push_back(state);
}

void EntityAbilities::Tick() {
    // Going backwards by index allows a cast in TickState to append new states: the index stays
    // valid, and the new ones wait for the next tick.
    for (size_t i = states_.size(); i-- > 0;) {
        AbilityState& state = *states_[i];
        if (CooldownLock.IsReleased() && !state.IsCharging()) TickState(state);
        const bool isReady = UseLock.IsReleased() && state.ReadyToFire(false);
        // Moves along while the ability is not ready and then stands still, so it ends up as the
        // first ready frame: not ready in 99 but ready in 100 leaves 100. GetLag counts from there
        // at the earliest.
        if (!isReady) state.ReadySinceFrame = World->Frame() + 1;
    }
}

// Works through one phase per tick: a jam first, then the pre-cast, then the cooldowns. The cast
// speed multiplier scales the time of all three.
void EntityAbilities::TickState(AbilityState& state) {
    const AbilityTemplate& ability = state.Template;
    const FixedNumber deltaTime = World->TickDeltaTime() * CastSpeedMultiplier;
    if (state.HasHeatUp() && state.IsNowJammed()) {
        state.Heat = FixedMath::Max(FixedNumber::Zero, state.Heat - deltaTime);
        // Asked again because the heat has just fallen. On the tick that ends the jam, heat above
        // HeatUpJamResumeAt is cut down to it.
        if (state.IsNowJammed()) return;
        const FixedNumber resumed = FixedMath::Min(state.Heat, state.HeatUpJamResumeAt);
        state.Heat = FixedMath::Max(FixedNumber::Zero, resumed);
        AbilityOverheated.TryDispatch(ability, false);
        if (state.HoldingDown) AbilityUsingChanged.TryDispatch(ability, true);
        return;
    }
    if (state.PreCastLeft > 0) {
        state.PreCastLeft -= deltaTime;
        // Heat is added before the cast is decided, so a jam that begins on the last tick of the
        // pre-cast still stops the cast.
        const bool jammed = state.AddHeat();
        entity->SetFacing(state.QueuedFacing);
        if (state.PreCastLeft <= 0) {
            if (!state.HasHeatUp() || !state.IsNowJammed()) {
                // The frame is 0 here, while a start without pre-cast hands its start frame on to
                // the targeting.
                CastInternal(ability, state.QueuedTargetPosition, entity, state.QueuedModifiers, 0);
                DoPostCastLocking(state);
            } else if (state.PostCastLeft <= 0) {
                // The jam has swallowed the weapon's cast, and no post-cast will end its locks.
                state.Clean();
            }
        }
        if (jammed) Overheat(state);
        return;
    }
    if (!state.TickCooldowns(deltaTime)) {
        // Without a held trigger, or under the use lock, the ability cools and the tick ends.
        // Otherwise the held trigger starts it again below.
        if (!state.HoldingDown || UseLock.IsLocked()) {
            // A recovery of 4 gives a rate of 0.25, so a tick of 0.1 seconds takes 0.025 off the
            // heat at normal cast speed. Zero or less falls back to a rate of 1, which also avoids
            // the division.
            const FixedNumber rate = state.HeatUpRecovery > 0
                                         ? FixedNumber::One / state.HeatUpRecovery
                                         : FixedNumber::One;
            const FixedNumber cooled = World->TickDeltaTime() * rate * CastSpeedMultiplier;
            state.Heat = FixedMath::Max(FixedNumber::Zero, state.Heat - cooled);
            return;
        }
        // The target is just ahead of the entity along its facing, and frame 0 means that no lag
        // is taken off.
        StartAbility(ability, entity->Position() + entity->Facing(), Modifiers(), 0,
                     state.HeldWith);
    }
    if (state.AddHeat()) Overheat(state);
}

void EntityAbilities::Overheat(AbilityState& state) {
    // A jam interrupts the use but not the holding: TickState reports the use again after the jam
    // if the trigger is still held.
    if (state.HoldingDown) AbilityUsingChanged.TryDispatch(state.Template, false);
    AbilityOverheated.TryDispatch(state.Template, true);
}

bool EntityAbilities::CanStartAbility(const AbilityTemplate* ability) const {
    if (!ability || UseLock.IsLocked()) return false;
    const AbilityState* state = TryGetState(*ability);
    // An ability without a state has not been started, so no timer stands in its way. This query
    // makes no state, which GetState may do only inside frames.
    return !state || (state->ReadyToFire(true) && !(state->HasHeatUp() && state->IsNowJammed()));
}

// Leaves the timers alone if it returns false. It does not look at the use lock or at a jam
// itself; CanStartAbility does.
bool EntityAbilities::StartAbility(const AbilityTemplate& ability, FVector target,
                                   ValueModifiers& modifiers, int startedFrame,
                                   WeaponTypeAssignment weapon) {
    AbilityState& state = GetState(ability);
    // A player may be up to a quarter of a second early...
    if (!state.ReadyToFire(true)) return false;
    const auto modified = [&](const Box<ModifiableValue>& value) {
        return ValueModifierUtils::GetModified(value, &modifiers);
    };
    state.PreCastLeft = modified(ability.preCast);
    state.PostCastLeft = modified(ability.postCast);
    // With no charge left the start begins a new cooldown. Otherwise it spends a charge and leaves
    // a running cooldown as it is.
    const bool newCooldown = state.ChargedCount < 1;
    if (newCooldown) {
        // ...and pays it back with the next cooldown, so nobody fires faster for it.
        const FixedNumber early = FixedMath::Max(state.CooldownLeft, FixedNumber::Zero);
        // With 0.2 seconds left and a cooldown of 3, the next one lasts 3.2.
        state.CooldownLeft = early + modified(ability.cooldown);
        state.ChangeChargedCount(0);
    } else {
        state.ChangeChargedCount(-1);
    }
    // The longer delay wins, so a start cannot shorten one that is already running.
    state.CooldownDelayLeft =
        FixedMath::Max(state.CooldownDelayLeft, modified(ability.cooldownDelay));
    // The lag is used up in the order of the timers: 0.3 against a pre-cast of 0.2 and a post-cast
    // of 0.5 leaves 0 and 0.4, and nothing for the cooldown.
    FixedNumber lag = GetLag(state, startedFrame);
    DeductRemaining(state.PreCastLeft, lag);
    DeductRemaining(state.PostCastLeft, lag);
    // A cooldown that was already running has counted down by itself, so the lag must not shorten
    // it.
    if (newCooldown) DeductRemaining(state.CooldownLeft, lag);
    if (ability.aimingType == AimingType::Area) {
        target = PulledBack(target, entity->Position(), modified(ability.distance));
    }
    StartedPreProduceAbility.TryDispatch(ability);
    CheckReloadEvent(ability);
    if (weapon != WeaponTypeAssignment::None) {
        // Removing the old entry first keeps one entry for each slot.
        std::erase_if(lastStarted_, [&](const auto& entry) { return entry.first == weapon; });
        lastStarted_.emplace_back(weapon, &ability);
        StartedPreProduceAbilityFromWeapon.TryDispatch(weapon);
    }
    if (state.PreCastLeft <= 0) {
        CastInternal(ability, target, entity, &modifiers, startedFrame);
        DoPostCastLocking(state);
    } else {
        // Fixed at the start: moving during the pre-cast does not shift the target, and TickState
        // sets this facing again on each tick until the cast.
        state.QueuedModifiers = modifiers;
        state.QueuedTargetPosition = target;
        state.QueuedFacing = entity->Facing();
        state.UpdateLocking(ability.preCastLockingSetting.Get());
    }
    return true;
}

// A player's lag is the time that his message was on its way. One who names an earlier frame than
// he can have seen the weapon ready in gains nothing by it.
FixedNumber EntityAbilities::GetLag(const AbilityState& state, int startedFrame) const {
    if (startedFrame <= 0 || !Setup->Gameplay.useCastTimeLatencyAdjustment) return {};
    // In frame 100, a press named as frame 94 on a weapon ready since 97 earns three frames, not
    // six.
    const int since = std::max(startedFrame, state.ReadySinceFrame);
    return FixedMath::Clamp((World->Frame() - since) * World->SecondsPerFrame(), FixedNumber::Zero,
                            WorldSetup::MaxAbilityTimingRollbackSecs);
}

Ref<CastData> EntityAbilities::Cast(const AbilityTemplate& ability, FVector target,
                                    Entity* sourceProducer, ValueModifiers* modifiers) {
    StartedPreProduceAbility.TryDispatch(ability);
    CheckReloadEvent(ability);
    return CastInternal(ability, target, sourceProducer, modifiers, 0);
}

Ref<CastData> EntityAbilities::CastInternal(const AbilityTemplate& ability, FVector target,
                                            Entity* sourceProducer, ValueModifiers* modifiers,
                                            int frame) {
    const Ref<CastData> cast = World->lifetimes.Make<CastData>(*entity, ability, target);
    cast->SourceProducer = sourceProducer;
    // Replaces the producer's modifiers from the constructor. It must come before FindTargets,
    // which reads the target count under them.
    cast->Modifiers = modifiers;
    FindTargets(*cast, frame);
    World->AbilityOutputs->Deploy(*cast);
    return cast;
}

void EntityAbilities::FindTargets(CastData& cast, int frame) {
    const AbilityTemplate& ability = *cast.Ability;
    const FixedNumber wanted =
        ValueModifierUtils::GetModified(ability.targetCount, cast.Modifiers, 1);
    const int count = FixedMath::RoundToInt(wanted);
    const bool chosen = targetingPlugins_.Ask([&](ITargetingPlugin& plugin) {
        return plugin.GetResultList(*entity, ability, cast.TargetPosition, cast.Modifiers, frame,
                                    count, cast.Targets);
    });
    // A plugin that supplied the list has the last word: neither the default targeting nor the
    // sorting below touches it.
    if (chosen) return;
    World->AbilityTargeting->FindTargets(*entity, ability, cast.TargetPosition, cast.Targets,
                                         cast.Modifiers, frame);
    targetingPlugins_.Ask([&](ITargetingPlugin& plugin) {
        if (plugin.WantsToSortTargets()) plugin.SortTargets(cast.Targets);
        // False claims no answer, so that further plugins can sort as well.
        return false;
    });
}

void EntityAbilities::DoPostCastLocking(AbilityState& state) {
    // Cleaning comes first, so that the lock set for the post-cast is not cleared with what the
    // pre-cast left. If the lag has used up the post-cast, no lock follows.
    state.Clean();
    if (state.PostCastLeft > 0) state.UpdateLocking(state.Template.postCastLockingSetting.Get());
}

// Covers abilities without charges and looks at the cooldown before modifiers. Those with charges
// report through OnChargedCountChanged.
void EntityAbilities::CheckReloadEvent(const AbilityTemplate& ability) {
    if (!ability.cooldownCharges &&
        ValueModifierUtils::GetInitialValue(ability.cooldown.Get()) > 0) {
        ReloadEvent.TryDispatch(ability);
    }
}

void EntityAbilities::OnChargedCountChanged(AbilityState& state, int before, int after) {
    ChargedCountChanged.TryDispatch(state.Template, before, after);
    if (CanReloadWithCharges(state, before, after)) ReloadEvent.TryDispatch(state.Template);
}

bool EntityAbilities::CanReloadWithCharges(const AbilityState& state, int before, int after) const {
    const auto& animation = Setup->Gameplay.characterAnimation;
    if (animation && animation->reloadAfterEveryChargedCountChange) {
        const FixedNumber charges =
            ValueModifierUtils::GetModified(state.Template.cooldownCharges, &Modifiers());
        // With 3 charges, a count of 1 reloads, while a count of 2 does so only during a cast.
        return state.Casting() || FixedNumber::FromInt(after) < charges - 1;
    }
    // A count that stays at 0 passes, because StartAbility reports a start without charges as a
    // change by 0.
    if (before == after && before != 0) return false;
    return after < 1 && state.CooldownLeft > 0;
}

void EntityAbilities::ReceivedDeadlyCastData(CastData& cast) {
    lastDeadlyCast_ = cast;
    lastDeadlyCastTime_ = World->Time();
}

Entity* EntityAbilities::TryGetRecentAttacker(FixedNumber maxRecencySecs) const {
    // A cast exactly as old as the limit still counts.
    if (!lastDeadlyCast_ || lastDeadlyCastTime_ < World->Time() - maxRecencySecs) return nullptr;
    Entity* source = lastDeadlyCast_->SourceProducer;
    // A cast without a credited source falls back to the entity that produced it.
    return source ? source : lastDeadlyCast_->Producer.Get();
}

}  // namespace grindle
