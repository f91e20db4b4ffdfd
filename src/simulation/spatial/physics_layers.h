#pragma once

#include "config/gameplay/enums.h"
#include "foundation/utils/bit_mask.h"

namespace grindle {

// What a shape's layer mask says: bit n stands for PhysicsLayer n, and above them every team has a
// bit for its areas and one for its bodies.
struct PhysicsUtils {
    // Obstacles block walking, not shots.
    static constexpr int ShootObstaclesMask = BitMaskUtils::GetMask(
        PhysicsLayer::Wall, PhysicsLayer::HighWall, PhysicsLayer::ImpassableWall);
    static constexpr int WalkCollisionMask =
        ShootObstaclesMask | BitMaskUtils::GetMask(PhysicsLayer::Obstacle);
    static constexpr int FallCollisionMask = BitMaskUtils::GetMask(PhysicsLayer::Fall);
    static constexpr int ImpassableWallMask = BitMaskUtils::GetMask(PhysicsLayer::ImpassableWall);
    static constexpr int TeamOnlyAreaMask = BitMaskUtils::GetMask(PhysicsLayer::TeamArea);
    static constexpr int NoEntityCollisions =
        BitMaskUtils::GetMask(PhysicsLayer::NoEntityCollisions);
    static constexpr int WalkableCollisionMask = WalkCollisionMask | FallCollisionMask;

    static constexpr int MaxTeams = 5;
    static constexpr int AllTeamAreasCollisionMask = 0xFFE0000;
    static constexpr int AllTeamEntitiesCollisionMask = 0x1F000;

    // No bit for spectators, the free-for-all team and teams beyond the fifth. The fifth team's
    // bodies take the spare first bit: the next one in line belongs to the areas.
    static constexpr int GetTeamEntityMask(int team) {
        return !HasBits(team) ? 0 : team == MaxTeams ? 1 << 12 : 1 << (team + 12);
    }
    static constexpr int GetTeamAreaMask(int team) { return HasBits(team) ? 1 << (team + 17) : 0; }
    static constexpr int InvertedTeamEntityMask(int teamMask) {
        return teamMask ^ AllTeamEntitiesCollisionMask;
    }
    static constexpr int InvertedTeamAreaMask(int teamMask) {
        return teamMask ^ AllTeamAreasCollisionMask;
    }

  private:
    static constexpr bool HasBits(int team) { return team >= 1 && team <= MaxTeams; }
};

}  // namespace grindle
