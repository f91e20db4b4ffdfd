/*
 * Changes a hit's damage in place and then pays out what follows from the change. The two variants
 * bind Process to different signals of the carrier's abilities and share one path: Modify asks
 * DecideToMod, takes the new value from ModifyValue and hands it to DidModification. That step
 * sets the cooldown, spends the limits through CountUse, steals life, casts abilities and deploys
 * an output. SetParent has to come first, because it sets the carrier and the limits.
 */
#include "simulation/effects/damage_modifier_effects.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/combat/world_ability_targeting.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"

namespace grindle {

void EntityDamageModifierEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    // Both limits are read once here, while value, chance and cooldown are read anew for each hit.
    // Later changes of the modifiers therefore don't move the limits.
    countLeft_ = FixedMath::RoundToInt(GetModified(settings.count));
    hpLeft_ = GetModified(settings.hp);
}

void EntityDamageModifierEffect::Modify(FixedNumber& damage, Entity& attacker, Entity& target,
                                        Entity& other) {
    if (!DecideToMod(attacker, target)) return;
    const FixedNumber before = damage;
    damage = ModifyValue(before);
    DidModification(damage, damage - before, other);
}

bool EntityDamageModifierEffect::DecideToMod(const Entity& attacker, const Entity& target) const {
    // The entity condition looks at the carrier, whichever end of the hit it is on. The health
    // limit is strict: with 30 required, a target at 30 is refused and one at 29 passes.
    return World->Time() >= cooldownEndTime_ &&
           WorldAbilityTargeting::TargetTypeMatches(settings.targetTypes, attacker, target) &&
           entity->MatchesFilter(settings.entityCondition.Get()) &&
           (!settings.requiredRemainingHealth ||
            target.Health() < GetModified(settings.requiredRemainingHealth)) &&
           World->Random->Chance(GetModified(settings.chance, 1));  // last: it may draw
}

FixedNumber EntityDamageModifierEffect::ModifyValue(FixedNumber damage) const {
    const FixedNumber value = GetModified(settings.value);
    // A value of 1.5 turns 10 into 15. In flat mode a value of -15 turns 10 into 0, not -5.
    if (settings.valueCalc != DamageModificationMode::Flat) return damage * value;
    // Damage never turns into healing, nor the other way round.
    return damage >= 0 ? FixedMath::Max(FixedNumber::Zero, damage + value)
                       : FixedMath::Min(FixedNumber::Zero, damage + value);
}

void EntityDamageModifierEffect::CountUse(FixedNumber change) {
    if (countLeft_ > 0 && --countLeft_ == 0) return Parent->End();
    if (hpLeft_ <= 0) return;
    // The last change counts in full: with 50 hp, two changes of 30 leave 20 and then -10, which
    // ends the group.
    hpLeft_ -= FixedMath::Abs(change);
    if (hpLeft_ <= 0) Parent->End();
}

void EntityDamageModifierEffect::DidModification(FixedNumber damage, FixedNumber change,
                                                 Entity& other) {
    // The casts below may deal damage that comes back here. Such a nested hit keeps its changed
    // value but sets off nothing more.
    if (triggering_) return;
    triggering_ = true;
    const FixedNumber cooldown = GetModified(settings.cooldown);
    if (cooldown > 0) cooldownEndTime_ = World->Time() + cooldown;
    // This may end the group, yet the steps below still run, so the last use pays out too.
    CountUse(change);
    const FixedNumber lifeSteal = GetModified(settings.lifeSteal);
    if (lifeSteal != 0 && entity->IsAlive()) {
        entity->SetHealth(entity->Health() + damage * lifeSteal);
    }
    for (const AbilityTemplate* ability : settings.triggerAbilities()) {
        if (!ability) continue;
        entity->Abilities->Cast(*ability, entity->Position(), EffectGiver(), Modifiers());
    }
    World->AbilityOutputs->DeployDirectOutput(
        settings.triggerOutput.Get(), settings.triggerOutputFrom, settings.triggerOutputTarget,
        *entity, EffectGiver(), &other, nullptr);
    triggering_ = false;
}

void DamageProductionModifierEffect::SetParent(EffectGroup& group) {
    EntityDamageModifierEffect::SetParent(group);
    entity->Abilities->PreProduceDamage.Add(Bind<&DamageProductionModifierEffect::Process>(this));
}
void DamageProductionModifierEffect::End() {
    entity->Abilities->PreProduceDamage.Remove(
        Bind<&DamageProductionModifierEffect::Process>(this));
}
void DamageProductionModifierEffect::Process(CastData&, CastDataTarget& record) {
    Modify(record.ProducedDamage, *entity, *record.Target, *record.Target);
}

void DamageReceivingModifierEffect::SetParent(EffectGroup& group) {
    EntityDamageModifierEffect::SetParent(group);
    entity->Abilities->PreReceiveDamage.Add(Bind<&DamageReceivingModifierEffect::Process>(this));
}
void DamageReceivingModifierEffect::End() {
    entity->Abilities->PreReceiveDamage.Remove(Bind<&DamageReceivingModifierEffect::Process>(this));
}
void DamageReceivingModifierEffect::Process(CastData& cast, CastDataTarget& record) {
    Modify(record.ReceivedDamage, *cast.Producer, *record.Target, *cast.Producer);
}

}  // namespace grindle
