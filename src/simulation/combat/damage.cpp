// How a hit hurts or heals. Negative damage heals.
#include "config/gameplay/abilities.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/effects/entity_shield.h"
#include "simulation/entities/entity.h"

namespace grindle {
namespace {

FixedNumber Missing(const Entity& entity) {
    return entity.MaxHealth() - entity.Health();
}

// In the percentage modes the value is a factor: 0.25 of a maximum health of 400 gives 100. Other
// modes take it as the amount itself. Health is read at the moment of the hit, so an earlier hit
// that lowered it changes the result.
FixedNumber Calculated(FixedNumber value, DamageCalcMode mode, const Entity& producer,
                       const Entity& target) {
    switch (mode) {
        case DamageCalcMode::PercentageOfTargetHealth:
            return value * target.Health();
        case DamageCalcMode::PercentageOfTargetMaxHealth:
            return value * target.MaxHealth();
        case DamageCalcMode::PercentageOfProducerHealth:
            return value * producer.Health();
        case DamageCalcMode::PercentageOfProducerMaxHealth:
            return value * producer.MaxHealth();
        case DamageCalcMode::PercentageOfTargetMissingHealth:
            return value * Missing(target);
        case DamageCalcMode::PercentageOfProducerMissingHealth:
            return value * Missing(producer);
        default:
            return value;
    }
}

}  // namespace

FixedNumber WorldAbilityOutputs::RollDamage(const CastData& cast,
                                            const CastDataTarget& record) const {
    const AbilityOutputDamage& damage = *cast.Output->damage;
    const FixedNumber min = cast.GetModified(damage.damageMin);
    const FixedNumber max = damage.damageMax ? cast.GetModified(damage.damageMax) : min;
    const FixedNumber far =
        damage.damageMinFalloff ? cast.GetModified(damage.damageMinFalloff) : max;
    const FixedNumber value = Calculated(World->Random->Range(min, max), damage.damageCalc,
                                         *cast.Producer, *record.Target);
    // A far value of zero switches the falloff off; it does not mean that the damage falls to
    // zero.
    if (far == 0 || record.MaxRange <= 0) return value;
    const FixedNumber start = cast.GetModified(damage.damageFalloffStartDist);
    // The second test also keeps the divisor below above zero.
    if (record.Distance <= start || record.MaxRange <= start) return value;
    // With a value of 100, a far value of 40, a start at 5 and a range of 15, a hit at distance 10
    // is halfway and gives 70.
    return FixedMath::Lerp(value, far, (record.Distance - start) / (record.MaxRange - start));
}

// Returns whether the hit takes all that the target has. With 50 health, 20 shield and 100 damage
// that the target's side left unchanged, it records 20 shield damage, 70 received and 30 overflow.
bool WorldAbilityOutputs::LimitDamage(CastDataTarget& record) const {
    const Entity& target = *record.Target;
    if (record.ReceivedDamage > 0) {
        record.ShieldDamage = FixedMath::Min(target.TotalShield(), record.ReceivedDamage);
        const FixedNumber all = target.HealthWithShield();
        if (all > record.ReceivedDamage) return false;
        record.ReceivedDamage = all;
        record.OverflowDamage = record.ProducedDamage - all;
        return true;
    }
    // Healing never exceeds the maximum, which may have sunk below the health.
    const FixedNumber most =
        FixedMath::Min(FixedNumber::Zero, target.Health() - target.MaxHealth());
    // Both numbers are negative, so "less" means a stronger heal. At 80 of 100 health the limit is
    // -20, and a heal of -50 becomes -20 with an overflow of -30.
    if (record.ReceivedDamage < most) {
        record.ReceivedDamage = most;
        record.OverflowDamage = record.ProducedDamage - most;
    }
    return false;
}

// The order matters: the "Pre" listeners change the numbers before they are limited, and the
// "Post" listeners see the limited numbers while the target still has its old health. The assist
// tracker's test for a killing blow depends on that.
void WorldAbilityOutputs::DoDmg(CastData& cast, CastDataTarget& record) {
    Entity& target = *record.Target;
    Entity& producer = *cast.Producer;
    if (target.IsDead()) return;
    const FixedNumber value = RollDamage(cast, record);
    // A roll of zero ends the hit before a listener hears of it.
    if (value == 0) return;
    record.RawProducedDamage = record.ProducedDamage = value;
    producer.Abilities->PreProduceDamage.TryDispatch(cast, record);
    record.RawReceiveDamage = record.ReceivedDamage = record.ProducedDamage;
    target.Abilities->PreReceiveDamage.TryDispatch(cast, record);
    const bool kills = LimitDamage(record);
    producer.Abilities->PostProducedDamage.TryDispatch(cast, record);
    target.Abilities->PostReceiveDamage.TryDispatch(cast, record);
    Entity* source = cast.SourceProducer;
    // If the producer is credited itself, the walk starts at its parent, so that it is not told of
    // its own hit as a child's. Another credited source is itself the first to hear.
    for (Entity* entity = source == &producer ? producer.Parent() : source; entity;
         entity = entity->Parent()) {
        entity->Abilities->ChildPostProducedDamage.TryDispatch(cast, record);
    }
    if (target.IsDead()) return;  // a listener has killed it already

    // The received damage includes what the shield absorbs, so 70 received with 20 on the shield
    // takes 50 off the health. A heal is negative and raises it.
    const FixedNumber newHealth = target.Health() - (record.ReceivedDamage - record.ShieldDamage);
    if (IsVerbose() && record.ReceivedDamage != 0) LogDamage(cast, record, newHealth);
    // Noted before the shield and the health change, so that whatever reacts to a death there
    // finds this cast.
    if (record.ReceivedDamage > 0) target.Abilities->ReceivedDeadlyCastData(cast);
    target.Shield->ReceiveDamage(record.ReceivedDamage);
    if (target.IsDead()) return;  // a shield's end may hurt as well
    target.SetHealth(newHealth);
    // This is the answer from before the "Post" listeners ran. The follow-up abilities keep the
    // credited source and the modifiers of the killing cast.
    if (!kills) return;
    for (const AbilityTemplate* ability : cast.Output->damage->abilitiesOnKill()) {
        if (ability) {
            producer.Abilities->Cast(*ability, target.Position(), cast.SourceProducer,
                                     cast.Modifiers);
        }
    }
}

void WorldAbilityOutputs::LogDamage(const CastData& cast, const CastDataTarget& record,
                                    FixedNumber newHealth) const {
    const bool over = record.OverflowDamage != 0;
    Log(*cast.Producer, " did ", record.ReceivedDamage, " dmg to ", *record.Target,
        " (rawProd:", record.RawProducedDamage, ", rawRec:", record.RawReceiveDamage,
        ", shieldDmg:", record.ShieldDamage,
        over ? ", overflow:" : ", hpLeft:", over ? record.OverflowDamage : newHealth, ")");
}

}  // namespace grindle
