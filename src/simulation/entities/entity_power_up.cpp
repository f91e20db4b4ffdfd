#include "simulation/entities/entity_power_up.h"

#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_power_up_spawner.h"

namespace grindle {

void EntityPowerUp::Tick() {
    // The reach is compared with the squared distance as it is: the levels are built for that.
    const FixedNumber reach = FixedNumber::FromTwoDecimal(Setup->Gameplay.powerUpPickupRadius2dp);
    World->Entities->ForEachTargetable([&](Entity& other) {
        const bool touches = other.Team() >= 1 && other.ControlInput &&
                             (other.Position() - entity->Position()).SqrMagnitude() <= reach;
        if (touches && World->PowerUpSpawner) World->PowerUpSpawner->PowerUpTouched(*entity, other);
        return !touches;
    });
}

}  // namespace grindle
