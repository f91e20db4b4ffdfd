#pragma once

#include "config/modifiers/value_modifiers.h"
#include "foundation/core/ref.h"
#include "foundation/math/fvector.h"

namespace grindle {

class Entity;
struct AbilityOutput;
struct AbilityTemplate;

// One target of a cast, with the account of the hit on it. Negative damage heals.
struct CastDataTarget {
    Ref<Entity> Target;
    FixedNumber Distance;
    FixedNumber MaxRange;
    FixedNumber Score;  // orders the targets, highest first

    FixedNumber RawProducedDamage;  // as it was rolled
    FixedNumber ProducedDamage;     // after what the producer's side made of it
    FixedNumber RawReceiveDamage;
    FixedNumber ReceivedDamage;  // after the target's side, limited to what it can take
    FixedNumber OverflowDamage;  // what went beyond that
    FixedNumber ShieldDamage;

    bool QualifiesAsKillingBlowNow() const;
};

// One ability cast, or one output that was deployed without an ability: who did it, with what,
// where to, and to whom. Everything that follows from it (damage, effects, projectiles) refers to
// it.
class CastData : public Counted {
  public:
    // A cast of the producer's own ability. Its modifiers may be replaced.
    CastData(Entity& producer, const AbilityTemplate& ability, FVector targetPosition);
    // A bare output on one target, without an ability.
    CastData(Entity& producer, const AbilityOutput& output, Entity& target);
    ~CastData() override;

    Ref<Entity> SourceProducer;  // who is to be credited
    Ref<Entity> Producer;
    const AbilityTemplate* const Ability;  // null for a bare output
    const AbilityOutput* const Output;
    List<CastDataTarget> Targets;  // does not change once the cast is deployed
    FVector TargetPosition;

    Ref<ValueModifiers> Modifiers;  // under which the values of the cast are read

    Entity* FirstTarget() const { return Targets.empty() ? nullptr : Targets[0].Target.Get(); }
    FixedNumber GetModified(const Box<ModifiableValue>& value) const;
    int IndexOf(const CastDataTarget& target) const {
        return static_cast<int>(&target - Targets.data());
    }
};

}  // namespace grindle
