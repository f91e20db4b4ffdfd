/*
 * Finds a team's weapon and its aiming point by comparing the label of each entity with a fixed
 * prefix plus the team number, such as TeamWeapon2 for team 2. Each call walks the whole list and
 * passes over entities marked for removal.
 */
#include "simulation/level/team_weapon.h"

#include <string>

#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"

namespace grindle {
namespace {

// The entity with a label; of several the last one.
Entity* FindLabelled(const GameWorld& world, const std::string& label) {
    Entity* found = nullptr;
    for (const Ref<Entity>& entity : world.Entities->Entities()) {
        if (entity->TriggersLabel == label && !entity->NeedsRemoving) found = entity.Get();
    }
    return found;
}

}  // namespace

Entity* TeamWeapon::Find(const GameWorld& world, int team) {
    return FindLabelled(world, "TeamWeapon" + std::to_string(team));
}

Entity* TeamWeapon::FindOverview(const GameWorld& world, int team) {
    return FindLabelled(world, "CamOverview" + std::to_string(team));
}

}  // namespace grindle
