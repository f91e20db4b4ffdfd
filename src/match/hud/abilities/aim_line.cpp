/*
 * Draws a weapon's sight line, ending it where a ray meets the level and splitting it by readiness
 * during a cooldown. Show places all three pieces on each call, then lights either the single one
 * or the pair. It falls back on Hide for weapons without range or laser sight.
 */
#include "match/hud/abilities/aim_line.h"

#include <glm/common.hpp>

#include "config/gameplay/abilities.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/physics_world.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

void Stretch(LineRenderer* line, bool isSeen, glm::vec3 from, glm::vec3 to) {
    if (!line) return;
    line->Object().SetActive(isSeen);
    line->from = from;
    line->to = to;
}

float DistanceToWall(const Entity& hero, glm::vec3 position, const ShownAim& aim) {
    const RayCast ray(WorldViewUtils::ToVectorXZ(position), aim.direction,
                      FixedNumber::FromUnreliable(aim.range), FixedNumber::Zero);
    RayCastResult wall;
    hero.World->Layout->TestRay(ray, wall, PhysicsUtils::ShootObstaclesMask, &hero);
    // With a range of 8 and a wall at 5 this gives 5; without a wall, 8.
    return wall.Success ? wall.distance.FloatValue() : aim.range;
}

}  // namespace

void AimLine::Show(const ShownAim& aim, const Entity& hero, glm::vec3 position) const {
    const AbilityTemplate& ability = *aim.ability;
    if (aim.range <= 0 || !ability.showLaserSight) return Hide();
    const glm::vec3 forward = WorldViewUtils::ToVector3XZ(aim.direction);
    // A quarter turn on the floor: forward (0, 0, 1) gives right (1, 0, 0).
    const glm::vec3 right(forward.z, 0, -forward.x);
    const glm::vec3 base = position + glm::vec3(0, height, 0);
    const glm::vec3 start = base + forward * ability.laserDistance + right * ability.laserOffsetX;
    // Measured from base, as the ray starts at the hero: added to start, laserDistance would push
    // the end through the wall.
    const glm::vec3 end = base + forward * DistanceToWall(hero, position, aim);
    // At a ready of 0.25 the border lies a quarter of the way from start to end.
    const glm::vec3 border = glm::mix(start, end, aim.ready);
    Stretch(aimLineReady, !aim.IsCoolingDown(), start, end);
    Stretch(aimLineCooldown1, aim.IsCoolingDown(), start, border);
    Stretch(aimLineCooldown2, aim.IsCoolingDown(), border, end);
}

void AimLine::Hide() const {
    for (LineRenderer* line : {aimLineReady, aimLineCooldown1, aimLineCooldown2}) {
        SetActiveIfExists(line, false);
    }
}

}  // namespace grindle
