#include "simulation/combat/ability_state.h"

#include <algorithm>

#include "config/gameplay/abilities.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"

namespace grindle {
namespace {

FixedNumber Initial(const Entity& owner, const Box<ModifiableValue>& value) {
    return ValueModifierUtils::GetModified(value, owner.Modifiers);
}

}  // namespace

AbilityState::AbilityState(Entity& owner, const AbilityTemplate& ability)
    : Owner(owner),
      Template(ability),
      NumberOfExtraCharges(std::max(0, Initial(owner, ability.cooldownCharges).IntValue() - 1)),
      ReadySinceFrame(owner.World->Frame()),
      HeatUpJamTime(Initial(owner, ability.heatUpJam)),
      HeatUpJamResumeAt(Initial(owner, ability.heatUpJamResumeAt)),
      HeatUpRecovery(Initial(owner, ability.heatUpRecovery)),
      heatUpTime_(Initial(owner, ability.heatUpTime)) {}

FixedNumber AbilityState::Modified(const Box<ModifiableValue>& value) const {
    return ValueModifierUtils::GetModified(value, Owner.Modifiers);
}

FixedNumber AbilityState::Cooldown() const {
    return Modified(Template.cooldown);
}

FixedNumber AbilityState::HeatUpTime() const {
    return charging_.empty() ? heatUpTime_ : charging_.back().fullCharge;
}

void AbilityState::StartCharging(const void* effect, FixedNumber fullCharge) {
    charging_.push_back({effect, fullCharge});
}

void AbilityState::StopCharging(const void* effect) {
    std::erase_if(charging_, [&](const Charging& entry) { return entry.effect == effect; });
}

bool AbilityState::AddHeat() {
    if (!HasHeatUp()) return false;
    Heat += Owner.World->TickDeltaTime();
    if (!IsNowJammed()) return false;
    Heat = HeatUpTime() + HeatUpJamTime;
    return true;
}

bool AbilityState::TickCooldowns(FixedNumber deltaTime) {
    if (PostCastLeft > 0) {
        if (aimLock_.IsLocked()) Owner.SetFacing(QueuedFacing);
        PostCastLeft -= deltaTime;
        if (PostCastLeft <= 0) Clean();
        return true;
    }
    if (CooldownDelayLeft > 0) {
        CooldownDelayLeft -= deltaTime;
        return true;
    }
    if (CooldownLeft > 0) {
        CooldownLeft = FixedMath::Max(CooldownLeft - deltaTime, FixedNumber::Zero);
        return true;
    }
    if (ChargedCount >= NumberOfExtraCharges) return false;
    ChangeChargedCount(1);
    CooldownLeft = Cooldown();
    return true;
}

void AbilityState::ChangeChargedCount(int amount) {
    const int before = ChargedCount;
    ChargedCount += amount;
    ChargedCountChanged.TryDispatch(*this, before, ChargedCount);
}

bool AbilityState::ReadyToFire(bool allowFlexableLagtime) const {
    const FixedNumber tolerance = allowFlexableLagtime ? FixedNumber::Quarter : FixedNumber::Zero;
    return PreCastLeft <= 0 && PostCastLeft <= 0 && (ChargedCount > 0 || CooldownLeft <= tolerance);
}

bool AbilityState::CoolingDown() const {
    if (HasHeatUp()) return IsNowJammed() || (Heat > 0 && !HoldingDown);
    return ChargedCount < 1 && CooldownLeft > 0;
}

FixedNumber AbilityState::TotalTime() const {
    return Cooldown() + Modified(Template.preCast) + Modified(Template.postCast);
}

FixedNumber AbilityState::DisplayProgress() const {
    if (HasHeatUp()) {
        const FixedNumber heat = Heat / HeatUpTime();
        // A weapon that charges is ready at rest, and shows its charge only while that grows.
        if (IsCharging()) return HoldingDown ? FixedNumber::One - heat : heat;
        const bool inverted = Template.heatUpInvertCooldownDisplay && CoolingDown() && !HoldingDown;
        return inverted ? heat : FixedNumber::One - heat;
    }
    const FixedNumber total = TotalTime();
    return total >= FixedNumber::One ? TotalLeft() / total : FixedNumber::Zero;
}

void AbilityState::UpdateLocking(const CastLockingTemplate* locking) {
    if (!locking) return;
    if (locking->LockAim && aimLock_.IsReleased() && Owner.ControlInput) {
        aimLock_ = Owner.ControlInput->AimLock.Lock();
    }
    if (locking->LockMovement && movementLock_.IsReleased()) {
        movementLock_ = Owner.Positioning->SpeedModifiers.Multiply(FixedNumber::Zero);
    }
    if (locking->LockAbilities && abilityLock_.IsReleased()) {
        abilityLock_ = Owner.Abilities->UseLock.Lock();
    }
    if (locking->LockFacing && facingLock_.IsReleased()) {
        facingLock_ = Owner.Positioning->FacingLock.Lock();
    }
}

void AbilityState::RemoveLocking() {
    for (LockToken* token : {&aimLock_, &movementLock_, &abilityLock_, &facingLock_}) {
        token->Release();
    }
}

void AbilityState::Clean() {
    QueuedModifiers = nullptr;
    RemoveLocking();
}

}  // namespace grindle
