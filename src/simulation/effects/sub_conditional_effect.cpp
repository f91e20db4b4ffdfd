/*
 * Switches between two sets of sub-effects by one countdown, timeTillReapply_. Attacks, damage and
 * movement raise it through Disturb, which brings in the inactive set; Tick runs it down and
 * brings the active set back at zero. SetParent also counts attacks and hits from before the
 * effect began, and End takes away whichever set is on.
 */
#include "simulation/effects/sub_conditional_effect.h"

#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/effects/entity_effects.h"

namespace grindle {

void SubConditionalEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    afterAttack_ = GetModified(settings.inactiveOnAttackSecs);
    afterHit_ = GetModified(settings.inactiveOnHitSecs);
    afterMove_ = GetModified(settings.inactiveOnMoveSecs);
    moveRequired_ = GetModified(settings.inactiveOnMoveRequiredSecs);
    EntityAbilities& abilities = *entity->Abilities;
    bool active = true;
    if (afterAttack_ > 0) {
        abilities.StartedPreProduceAbility.Add(Bind<&SubConditionalEffect::OnProducedAttack>(this));
        // WasDisturbed runs even if active is already false, so that the longest rest is the one
        // that counts.
        active &= !WasDisturbed(abilities.LastWeaponStartedTime, afterAttack_);
    }
    if (afterHit_ > 0) {
        abilities.PreReceiveDamage.Add(Bind<&SubConditionalEffect::OnReceivedAttack>(this));
        if (abilities.LastReceivedDeadlyCastData()) {
            active &= !WasDisturbed(abilities.LastReceivedDeadlyCastDataTime(), afterHit_);
        }
    }
    if (afterMove_ > 0) {
        // Where movement matters, the carrier starts inactive and has to wait at least a quarter
        // of a second.
        Disturb(FixedNumber::Quarter);
        lastPosition_ = entity->Position();
        active = false;
    }
    // Does nothing if a disturbance above has already put the inactive set on.
    SetActive(active);
}

void SubConditionalEffect::End() {
    EndSubEffects();
    entity->Abilities->StartedPreProduceAbility.Remove(
        Bind<&SubConditionalEffect::OnProducedAttack>(this));
    entity->Abilities->PreReceiveDamage.Remove(Bind<&SubConditionalEffect::OnReceivedAttack>(this));
}

bool SubConditionalEffect::WasDisturbed(FixedNumber since, FixedNumber period) {
    const FixedNumber elapsed = World->Time() - since;
    if (elapsed <= 0 || elapsed >= period) return false;
    // A hit 2 seconds ago with a period of 5 leaves 3 to wait.
    Disturb(period - elapsed);
    return true;
}

void SubConditionalEffect::OnReceivedAttack(CastData&, CastDataTarget& target) {
    if (target.ReceivedDamage > 0) Disturb(afterHit_);
}

void SubConditionalEffect::Disturb(FixedNumber period) {
    // An effect that has just ended may still be called, by a signal that is being dispatched.
    if (timeTillReapply_ >= period || Parent->HasEnded()) return;
    if (timeTillReapply_ <= 0) SetActive(false);
    timeTillReapply_ = period;
}

void SubConditionalEffect::Tick() {
    if (afterMove_ > 0) {
        if (entity->Position() == lastPosition_) {
            secondsMoving_ = FixedNumber::Zero;
        } else {
            lastPosition_ = entity->Position();
            secondsMoving_ += World->TickDeltaTime();
            // Only movement without a pause adds up. Once it is long enough, each further tick of
            // moving fills the wait up again.
            if (secondsMoving_ >= moveRequired_) Disturb(afterMove_);
        }
    }
    if (timeTillReapply_ <= 0) return;
    timeTillReapply_ -= World->TickDeltaTime();
    if (timeTillReapply_ <= 0) SetActive(true);
}

void SubConditionalEffect::SetActive(bool active) {
    // active_ is empty at first, so the first call gets through with either value.
    if (active_ == active) return;
    active_ = active;
    EndSubEffects();
    const auto& effects = active ? settings.activeEffects() : settings.inactiveEffects();
    for (const EffectTemplate* effect : effects) {
        if (!effect) continue;
        if (EffectGroup* group =
                entity->Effects->Add(*effect, entity, entity->Modifiers, nullptr)) {
            subEffects_.push_back(group);
        }
    }
}

void SubConditionalEffect::EndSubEffects() {
    // The list is emptied before anything ends, so a call from within finds nothing to end twice.
    // The local references hold the groups meanwhile, and the newest ends first.
    const List<Ref<EffectGroup>> ending = std::exchange(subEffects_, {});
    for (size_t i = ending.size(); i-- > 0;) ending[i]->End();
}

}  // namespace grindle
