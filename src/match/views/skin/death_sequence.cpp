/*
 * Plays the death of a hero on his view and then has the view destroyed. He either drops off the
 * level, is thrown back from a recent attacker, or simply vanishes after a second.
 */
#include "match/views/skin/death_sequence.h"

#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "match/runtime/world_view_utils.h"
#include "match/views/skin/entity_skin_view_animator.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"

namespace grindle {
namespace {

constexpr const char* kDeath = "death";  // the clip

void FallOff(SceneObject& view, const Entity& hero) {
    constexpr float kGravity = 2 * 9.81f;
    // Half of 19.62 times 2 squared makes a drop of 39.24 units, and the quadratic ease gives it
    // the steady acceleration of a real fall.
    constexpr float kSeconds = 2;
    const glm::vec3 edge = WorldViewUtils::ToVector3XZ(hero.Position());
    const glm::vec3 depth(0, kGravity * kSeconds * kSeconds / 2, 0);
    view.transform.SetPosition(edge);
    view.GetEngine()->tweens.Start(
        To(WorldPlaceOf(view), edge - depth, {.seconds = kSeconds, .ease = Ease::InQuad}));
}

// With his face towards who did it.
void KnockBack(SceneObject& view, const Entity& killer) {
    constexpr float kDistance = 3;
    const glm::vec3 place = view.transform.Position();
    glm::vec3 away = place - WorldViewUtils::ToVector3XZ(killer.Position());
    away.y = 0;
    // A killer on the same spot gives no direction, and normalising a zero vector would put NaN
    // into the place and rotation.
    if (away == glm::vec3(0)) return;
    away = glm::normalize(away);
    view.transform.SetRotation(WorldViewUtils::LookAlong(-away));
    view.GetEngine()->tweens.Start(
        To(WorldPlaceOf(view), place + away * kDistance, {.seconds = 0.5, .ease = Ease::OutCubic}));
}

}  // namespace

Routine DeathSequence(SceneObject& view, const Entity& hero, EntitySkinViewAnimator& animator) {
    constexpr FixedNumber kJustNow = FixedNumber::FromTwoDecimal(30);
    const EntityAbilities& abilities = *hero.Abilities;
    double removeDelay = 1;
    // Falling is asked first, so a hero who was hit and then fell drops instead of sliding.
    if (hero.Positioning->HadFallenOffLevel() || hero.Positioning->TestIfInFallPosition()) {
        FallOff(view, hero);
        // The coroutine holds view and animator by reference and uses both after this wait, so
        // they must outlive it.
        co_await Seconds{0.25};
        animator.SetDead(true);
        removeDelay = animator.FindAnimationLength(kDeath);
    } else if (abilities.TryGetRecentAttacker(kJustNow)) {
        animator.SetDead(true);
        removeDelay = animator.FindAnimationLength(kDeath) + 0.25;
        KnockBack(view, *abilities.LastReceivedDeadlyCastData()->Producer);
    }
    view.DestroyAfter(removeDelay);
}

}  // namespace grindle
