/*
 * Builds the team records when the component joins its world and looks them up by number. A team's
 * number is also its index in the list, so the records must stay in order from 0.
 */
#include "simulation/core/world_teams.h"

#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/level/level_rules.h"
#include "simulation/spatial/physics_layers.h"

namespace grindle {

// The inverted and walk masks are made from members set before them, so the fields must keep their
// declared order.
WorldTeam::WorldTeam(int id)
    : Id(id),
      AreaMask(PhysicsUtils::GetTeamAreaMask(id)),
      InvertedAreaMask(PhysicsUtils::InvertedTeamAreaMask(AreaMask)),
      EntitiesMask(PhysicsUtils::GetTeamEntityMask(id)),
      InvertedEntitiesMask(PhysicsUtils::InvertedTeamEntityMask(EntitiesMask)),
      SafeWalkMask(InvertedAreaMask | PhysicsUtils::WalkableCollisionMask),
      Name(id == 0 ? "Neutral" : "Team " + std::to_string(id)) {}

void WorldTeams::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    // The bound is included because 0 is the neutral team: two teams give the records 0, 1 and 2.
    for (int id = 0; id <= world.Rules->NumberOfTeams(); ++id) teams_.emplace_back(id);
}

const WorldTeam* WorldTeams::GetTeam(int team) const {
    return team >= 0 && team < static_cast<int>(teams_.size()) ? &teams_[team] : nullptr;
}

const WorldTeam& WorldTeams::MasksOf(int team) const {
    static const WorldTeam kNone(WorldSetup::FreeForAllTeam);
    const WorldTeam* found = GetTeam(team);
    return found ? *found : kNone;
}

}  // namespace grindle
