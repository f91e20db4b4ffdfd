/*
 * Moves and turns the view of a hero and tells his animator how he walks. OnProducedAbility notes
 * what a cast makes him look at, and Step uses that note while the animator wants the rotation
 * locked. Otherwise he turns to his facing, or to where he walks. While he aims, chest and legs
 * may part: the chest follows the aim and the body follows the way.
 */
#include "match/views/skin/hero_motion.h"

#include <algorithm>

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "match/runtime/world_view_utils.h"
#include "match/views/skin/entity_skin_view_animator.h"
#include "simulation/combat/cast_data.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"

namespace grindle {
namespace {

constexpr float kFullTurn = 360;

// Zero while he does not aim. Players aim by themselves, bots only face somebody.
FVector AimOf(const Entity& hero) {
    const EntityCharacterInput* input = hero.ControlInput;
    if (!input) return {};
    const FVector aim = input->UserInputAim();
    if (aim.HasMagnitude()) return aim.Normalized();
    return input->AimingDistance > 0 ? hero.Facing() : FVector();
}

}  // namespace

// A cast without a look rule leaves the earlier lock standing. Any other clears both fields first,
// so that at most one of them is set afterwards.
void HeroMotion::OnProducedAbility(const CastData& cast, const Entity& hero) {
    if (!cast.Ability || cast.Ability->lookAtTargetType == LookAtTargetType::None) return;
    Entity* target = cast.FirstTarget();
    lockedLookTarget_ = nullptr;
    lockedLookPos_.reset();
    // His own position would give no direction to look in, so the point of the cast is taken.
    if (target == &hero) {
        lockedLookPos_ = cast.TargetPosition;
        return;
    }
    switch (cast.Ability->lookAtTargetType) {
        case LookAtTargetType::TrackEntity:
            lockedLookTarget_ = target;
            break;
        case LookAtTargetType::LookAtPosition:
            // This is the place at the moment of the cast; unlike TrackEntity, it does not follow
            // a target that moves on.
            lockedLookPos_ = target ? target->Position() : cast.TargetPosition;
            break;
        default:
            if (target) lockedLookPos_ = target->Position();
    }
}

// What is too near says nothing about the direction.
std::optional<FVector> HeroMotion::GetLockedLookPos(const Entity& hero) const {
    const std::optional<FVector> point =
        lockedLookTarget_ ? lockedLookTarget_->Positioning->ViewPredictedPosition : lockedLookPos_;
    if (!point) return {};
    const FVector way = *point - hero.Positioning->ViewPredictedPosition;
    // The lengths are squared: a point at (0.6, 0.8) from him is exactly 1 away and is refused,
    // one at (0, 2) gives 4 and counts.
    return way.SqrMagnitude() > FixedNumber::One ? point : std::nullopt;
}

glm::quat HeroMotion::CalculateBodyRotation(const glm::quat& existing, const Entity& hero,
                                            FVector way, bool isLocked,
                                            const CharacterAnimationTemplate& settings,
                                            float seconds) const {
    // A quarter squared is half a unit: with less left to go he keeps his rotation instead of
    // turning after tiny remainders.
    constexpr FixedNumber kWalks = FixedNumber::Quarter;  // squared units to where he goes
    // Speeds are full turns per second, so 0.5 over a step of 0.1 seconds allows 18 degrees.
    const auto turn = [&](FVector direction, float speed) {
        return RotateTowards(existing, WorldViewUtils::ToRotationY(direction),
                             speed * kFullTurn * seconds);
    };
    if (isLocked) {
        const std::optional<FVector> point = GetLockedLookPos(hero);
        // A lock with nothing to look at holds him still; it does not fall back to his facing.
        if (!point) return existing;
        return turn(*point - hero.Positioning->ViewPredictedPosition,
                    settings.RotateSpeedLockedTarget);
    }
    if (hero.Facing().HasMagnitude()) return turn(hero.Facing(), settings.RotateSpeedWithoutFacing);
    return way.SqrMagnitude() > kWalks ? turn(way, settings.RotateSpeedWithFacing) : existing;
}

void HeroMotion::Step(SceneObject& view, const Entity& hero, EntitySkinViewAnimator& animator,
                      const CharacterAnimationTemplate& settings) {
    const EntityPosition& place = *hero.Positioning;
    const float seconds = view.GetEngine()->time.delta;
    view.transform.SetPosition(WorldViewUtils::ToVector3XZ(place.ViewPredictedPosition));

    const FVector way = place.ViewPredictedTargetPosition.value_or(hero.TargetPosition()) -
                        place.ViewPredictedPosition;
    const FVector aim = AimOf(hero);
    const bool hasAim = aim.HasMagnitude();
    // Both turns below start from the rotation now shown, so the aiming one replaces the first and
    // does not add to it.
    const glm::quat before = view.transform.Rotation();
    glm::quat body =
        CalculateBodyRotation(before, hero, way, animator.WantsToLockRotation(), settings, seconds);
    glm::quat chest = body;
    bool walksBackwards = false;
    if (hasAim && (animator.IsInAimingState() || !animator.HasAnimator())) {
        body = chest = WorldViewUtils::ToRotationY(aim);
        if (way.HasMagnitude() && animator.DoesSupportUpperbodyMovement()) {
            const FVector direction = way.Normalized();
            // Walking (0, -1) while aiming (0, 1) gives a dot product of -1: the legs then face
            // (0, 1) too, and the speed turns negative below.
            walksBackwards = direction.Dot(aim) < 0;
            body = WorldViewUtils::ToRotationY(walksBackwards ? -direction : direction);
        }
        body = RotateTowards(before, body, settings.bodyFacingRotationSpeed * kFullTurn * seconds);
    }
    if (hero.CharacterTemplate->rotateVisuals) {
        view.transform.SetRotation(body);
        animator.SetUpperBodyRotation(chest);
    }

    // The floor of a half keeps a base speed of zero from dividing by zero. With a base of 4, a
    // speed of 6 and 10 units to go the animator gets 1.5; with 0.3 units to go it gets 0.3, so
    // the steps die down at the goal.
    const FixedNumber usual = std::max(place.SpeedModifiers.BaseValue(), FixedNumber::Half);
    const float forward = std::min(place.Speed() / usual, way.Magnitude()).FloatValue();
    animator.SetMovementSpeed(walksBackwards ? -forward : forward);
    animator.SetWantsToAim(hasAim);
}

}  // namespace grindle
