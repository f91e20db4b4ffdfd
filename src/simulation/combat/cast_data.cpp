/*
 * Builds the record of a cast from an ability or from a bare output, and reads configured values
 * under the modifiers the record carries. A bare output gets its one target at once, while an
 * ability's target list starts empty.
 */
#include "simulation/combat/cast_data.h"

#include "config/gameplay/abilities.h"
#include "simulation/entities/entity.h"

namespace grindle {

// Holds while the health is not yet lowered: 30 damage on 20 health and 10 shield qualifies, since
// equality counts.
bool CastDataTarget::QualifiesAsKillingBlowNow() const {
    return ReceivedDamage > 0 && Target->HealthWithShield() <= ReceivedDamage;
}

CastData::CastData(Entity& producer, const AbilityTemplate& ability, FVector targetPosition)
    : SourceProducer(producer),
      Producer(producer),
      Ability(&ability),
      Output(ability.output.Get()),
      TargetPosition(targetPosition),
      Modifiers(producer.Modifiers) {}

CastData::CastData(Entity& producer, const AbilityOutput& output, Entity& target)
    : SourceProducer(producer),
      Producer(producer),
      Ability(nullptr),
      Output(&output),
      TargetPosition(target.Position()),
      Modifiers(producer.Modifiers) {
    Targets.push_back({.Target = target});
}

CastData::~CastData() = default;

FixedNumber CastData::GetModified(const Box<ModifiableValue>& value) const {
    return ValueModifierUtils::GetModified(value, Modifiers);
}

}  // namespace grindle
