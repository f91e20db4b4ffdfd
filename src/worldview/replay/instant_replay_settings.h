#pragma once

#include "foundation/core/ref.h"
#include "foundation/math/fixed_number.h"
#include "simulation/entities/entity.h"

namespace grindle {

// A death of the user's hero.
struct InstantReplaySettings {
    Ref<Entity> VictimEntity;
    Ref<Entity> KillerEntity;  // null when nobody did it
    FixedNumber DeathTime;
};

}  // namespace grindle
