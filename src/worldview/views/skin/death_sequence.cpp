#include "worldview/views/skin/death_sequence.h"

#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "gameui/heroes/entity_skin_view_animator.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/physics_world.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

constexpr const char* kDeath = "death";  // the clip

void FallOff(SceneObject& view, const Entity& hero) {
    constexpr float kGravity = 2 * 9.81f;
    constexpr float kSeconds = 2;
    const glm::vec3 edge = WorldViewUtils::ToVector3XZ(hero.Position());
    const glm::vec3 depth(0, kGravity * kSeconds * kSeconds / 2, 0);
    view.transform.SetPosition(edge);
    view.GetEngine()->tweens.Start(
        To(WorldPlaceOf(view), edge - depth, {.seconds = kSeconds, .ease = Ease::InQuad}));
}

// The room behind a hero, up to the next wall.
float RoomBehind(const Entity& hero, glm::vec3 place, glm::vec3 away) {
    constexpr FixedNumber kDistance = FixedNumber::FromInt(3);
    constexpr FixedNumber kBody = FixedNumber::One;  // as long as he lies there
    const RayCast ray(WorldViewUtils::ToVectorXZ(place), WorldViewUtils::ToVectorXZ(away),
                      kDistance, kBody);
    RayCastResult wall;
    hero.World->Layout->TestRay(ray, wall, PhysicsUtils::ShootObstaclesMask, &hero);
    if (wall.Overlapping) return 0;
    return (wall.Success ? wall.distance : kDistance).FloatValue();
}

// Throws the hero back, with his face towards who did it.
void KnockBack(SceneObject& view, const Entity& hero, const Entity& killer) {
    const glm::vec3 place = view.transform.Position();
    glm::vec3 away = place - WorldViewUtils::ToVector3XZ(killer.Position());
    away.y = 0;
    if (away == glm::vec3(0)) return;
    away = glm::normalize(away);
    view.transform.SetRotation(WorldViewUtils::LookAlong(-away));
    const glm::vec3 end = place + away * RoomBehind(hero, place, away);
    view.GetEngine()->tweens.Start(
        To(WorldPlaceOf(view), end, {.seconds = 0.5, .ease = Ease::OutCubic}));
}

}  // namespace

Routine DeathSequence(SceneObject& view, const Entity& hero, EntitySkinViewAnimator& animator) {
    constexpr FixedNumber kJustNow = FixedNumber::FromTwoDecimal(30);
    const EntityAbilities& abilities = *hero.Abilities;
    double removeDelay = 1;
    if (hero.Positioning->HadFallenOffLevel() || hero.Positioning->TestIfInFallPosition()) {
        FallOff(view, hero);
        co_await Seconds{0.25};
        animator.SetDead(true);
        removeDelay = animator.FindAnimationLength(kDeath);
    } else if (abilities.TryGetRecentAttacker(kJustNow)) {
        animator.SetDead(true);
        removeDelay = animator.FindAnimationLength(kDeath) + 0.25;
        KnockBack(view, hero, *abilities.LastReceivedDeadlyCastData()->Producer);
    }
    view.DestroyAfter(removeDelay);
}

}  // namespace grindle
