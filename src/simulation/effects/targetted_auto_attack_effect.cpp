/*
 * Strikes one unmarked target in range whenever the attack is ready, without the player's doing.
 * The mark is an effect group on the target, so no list of victims is kept here: a target can be
 * struck again once its mark is gone. Using the chosen ability or the ultimate shortens the marks
 * that are out, which brings the next strikes nearer.
 */
#include "simulation/effects/targetted_auto_attack_effect.h"

#include "config/gameplay/abilities.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/combat/world_ability_targeting.h"
#include "simulation/core/world.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"

namespace grindle {

void TargettedAutoAttackEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    const AbilityTemplate* ability = entity->Gear->GetBaseWeaponAbility(settings.weapon);
    // Leaves attack_ null and no handler added, so the handlers may use attack_ without a check.
    if (!ability || !TrackerEffectTemplate()) return;
    attack_ = &entity->Abilities->GetState(*ability);
    // The slot only says when marks are shortened; casts of the attack's own ability do it.
    if (settings.refundCooldownsOnWeapon == WeaponTypeAssignment::None) return;
    if (settings.refundCooldownsOnWeapon != WeaponTypeAssignment::StartUltimate) {
        entity->Abilities->ProducedAbility.Add(
            Bind<&TargettedAutoAttackEffect::OnProducedAbility>(this));
    } else if (entity->UltimateCharge) {
        entity->UltimateCharge->Activated.Add(
            Bind<&TargettedAutoAttackEffect::OnUltimateStarted>(this));
    }
}

void TargettedAutoAttackEffect::End() {
    if (entity->UltimateCharge) {
        entity->UltimateCharge->Activated.Remove(
            Bind<&TargettedAutoAttackEffect::OnUltimateStarted>(this));
    }
    entity->Abilities->ProducedAbility.Remove(
        Bind<&TargettedAutoAttackEffect::OnProducedAbility>(this));
}

EffectGroup* TargettedAutoAttackEffect::FindMark(const Entity& target) const {
    for (const Ref<EffectGroup>& group : target.Effects->Groups()) {
        // Both template and giver have to match: a mark from another carrier of the same effect
        // does not protect the target from this one.
        if (&group->Effect == TrackerEffectTemplate() && group->EffectGiver.Get() == entity) {
            return group;
        }
    }
    return nullptr;
}

bool TargettedAutoAttackEffect::MayAttack(const Entity& target) const {
    // Reads attack_, so it may be called only where that is set.
    return &target != entity &&
           WorldAbilityTargeting::TargetingMatches(*entity, attack_->Template, target);
}

void TargettedAutoAttackEffect::Tick() {
    if (!attack_ || attack_->CoolingDown() || entity->Abilities->UseLock.IsLocked()) return;
    const AbilityTemplate& ability = attack_->Template;
    const FixedNumber range = ValueModifierUtils::GetModified(ability.distance, entity->Modifiers);
    Entity* found = nullptr;
    World->Entities->ForEachTargetable([&](Entity& target) {
        if (MayAttack(target) && target.Positioning->InRangeFromOuter(entity->Position(), range) &&
            !FindMark(target)) {
            found = &target;
        }
        // The search stops at the first match, which need not be the nearest.
        return !found;
    });
    if (!found) return;
    // Mark and cooldown are set before the signals and the output, so that whatever these set off
    // already finds the target marked.
    found->Effects->ForceAdd(*TrackerEffectTemplate(), entity, Modifiers(), nullptr);
    attack_->CooldownLeft = GetModified(ability.cooldown);
    // The output is deployed directly, so the start of the attack is announced by hand.
    // SubConditionalEffect listens to this signal and takes the strike for an attack.
    entity->Abilities->StartedPreProduceAbility.TryDispatch(ability);
    entity->Abilities->StartedPreProduceAbilityFromWeapon.TryDispatch(settings.weapon);
    World->AbilityOutputs->DeployDirectOutput(ability.output.Get(), *entity, *found);
}

void TargettedAutoAttackEffect::OnUltimateStarted(Entity&, bool activated) {
    // The signal also reports with false, which shortens nothing.
    if (activated) DoCooldownRefund();
}
void TargettedAutoAttackEffect::OnProducedAbility(CastData& cast) {
    if (cast.Ability == &attack_->Template) DoCooldownRefund();
}

void TargettedAutoAttackEffect::DoCooldownRefund() {
    constexpr FixedNumber kLeast = FixedNumber::FromTwoDecimal(1);  // a mark ends by itself
    const FixedNumber refund = GetModified(settings.refundCooldownSeconds);
    World->Entities->ForEachTargetable([&](Entity& target) {
        EffectGroup* mark = MayAttack(target) ? FindMark(target) : nullptr;
        if (mark && mark->LifeLeft > 0) {
            // With a refund of 2, a mark with 3 left goes to 1, and one with 1 left goes to 0.01
            // and runs out by its own countdown.
            mark->LifeLeft = FixedMath::Max(kLeast, mark->LifeLeft - refund);
        }
        return true;
    });
}

}  // namespace grindle
