#pragma once

#include "foundation/math/fvector.h"

namespace grindle {

class Entity;

// A place that bots may head for.
class IEntityObjectiveInterest {
  public:
    virtual ~IEntityObjectiveInterest() = default;
    virtual FVector Position() const = 0;
    // Where this entity goes to when it heads there.
    virtual FVector PlaceFor(const Entity&) const { return Position(); }
    virtual FixedNumber ZoneRadius() const = 0;
    virtual bool Enabled() const = 0;
    virtual bool IsHighPriorityFor(const Entity& entity) const = 0;
};

}  // namespace grindle
