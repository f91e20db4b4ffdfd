#pragma once

#include "foundation/math/fvector.h"

namespace grindle {

class AbilityState;
struct AbilityTemplate;

// What the user aims with, and where to. Lengths are in units of the world.
struct ShownAim {
    const AbilityTemplate* ability;
    const AbilityState* state;  // none yet: the weapon is ready
    FVector direction;          // of length 1
    float distance;             // how far the aim was pulled out
    float width;                // of a cone: in degrees
    float range;
    float ready;  // from 0, just used, to 1

    bool IsCoolingDown() const;
    // Whether the weapon waits; not for a held trigger, which goes on firing.
    bool Waits() const;
};

}  // namespace grindle
