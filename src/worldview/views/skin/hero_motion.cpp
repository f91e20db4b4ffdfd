#include "worldview/views/skin/hero_motion.h"

#include <algorithm>

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "gameui/heroes/entity_skin_view_animator.h"
#include "simulation/combat/cast_data.h"
#include "simulation/core/world.h"
#include "simulation/effects/entity_push_pull_effect.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

// One frame of the motion.
struct HeroMotion::Moment {
    const Entity& hero;
    const EntitySkinViewAnimator& animator;
    const CharacterAnimationTemplate& settings;
    glm::quat before;  // how the view is turned
    FVector way;       // the way to where he walks
    float seconds;

    // Turns him as far as he gets in this time, at a speed in full turns a second.
    glm::quat TurnTo(FVector direction, float speed) const {
        constexpr float kFullTurn = 360;
        return RotateTowards(before, WorldViewUtils::ToRotationY(direction),
                             speed * kFullTurn * seconds);
    }
};

namespace {

// Where a hero aims; zero while he does not. Players aim by themselves, bots only face somebody.
FVector AimOf(const Entity& hero) {
    const EntityCharacterInput* input = hero.ControlInput;
    if (!input) return {};
    const FVector aim = input->UserInputAim();
    if (aim.HasMagnitude()) return aim.Normalized();
    return input->AimingDistance > 0 ? hero.Facing() : FVector();
}

}  // namespace

void HeroMotion::OnProducedAbility(const CastData& cast, const Entity& hero) {
    if (!cast.Ability || cast.Ability->lookAtTargetType == LookAtTargetType::None) return;
    Entity* target = cast.FirstTarget();
    lockedLookTarget_ = nullptr;
    lockedLookPos_.reset();
    if (target == &hero) {
        lockedLookPos_ = cast.TargetPosition;
        return;
    }
    switch (cast.Ability->lookAtTargetType) {
        case LookAtTargetType::TrackEntity:
            lockedLookTarget_ = target;
            break;
        case LookAtTargetType::LookAtPosition:
            lockedLookPos_ = target ? target->Position() : cast.TargetPosition;
            break;
        default:
            if (target) lockedLookPos_ = target->Position();
    }
}

void HeroMotion::OnPushPull(const EntityPushPullEffect& effect, bool start) {
    constexpr float kHigh = 0.5f;
    if (!start) {
        leap_ = nullptr;
    } else if (Height() <= kHigh) {
        leap_ = effect.Parent;
    }
}

float HeroMotion::Height() const {
    const auto* leap = leap_ ? leap_->Find<EntityPushPullEffect>() : nullptr;
    return leap ? leap->GetHeightY().FloatValue() : 0;
}

// A target that is too near says nothing about the direction.
std::optional<FVector> HeroMotion::GetLockedLookWay(const Entity& hero) const {
    const std::optional<FVector> point =
        lockedLookTarget_ ? lockedLookTarget_->Positioning->ViewPredictedPosition : lockedLookPos_;
    if (!point) return {};
    const FVector way = *point - hero.Positioning->ViewPredictedPosition;
    return way.SqrMagnitude() > FixedNumber::One ? std::optional(way) : std::nullopt;
}

glm::quat HeroMotion::CalculateBodyRotation(const Moment& now) const {
    constexpr FixedNumber kWalks = FixedNumber::Quarter;  // squared units to where he goes
    if (now.animator.WantsToLockRotation()) {
        const std::optional<FVector> way = GetLockedLookWay(now.hero);
        return way ? now.TurnTo(*way, now.settings.RotateSpeedLockedTarget) : now.before;
    }
    const FVector facing = now.hero.Facing();
    if (facing.HasMagnitude()) return now.TurnTo(facing, now.settings.RotateSpeedWithoutFacing);
    if (now.way.SqrMagnitude() <= kWalks) return now.before;
    return now.TurnTo(now.way, now.settings.RotateSpeedWithFacing);
}

HeroMotion::Stance HeroMotion::Aim(const Moment& now, FVector aim) {
    const bool legsAreFree = now.way.HasMagnitude() && now.animator.DoesSupportUpperbodyMovement();
    const FVector legs = legsAreFree ? now.way : aim;
    const bool walksBackwards = legs.Dot(aim) < 0;
    return {.body = now.TurnTo(walksBackwards ? -legs : legs, now.settings.bodyFacingRotationSpeed),
            .chest = WorldViewUtils::ToRotationY(aim),
            .walksBackwards = walksBackwards};
}

void HeroMotion::Step(SceneObject& view, const Entity& hero, EntitySkinViewAnimator& animator,
                      const CharacterAnimationTemplate& settings) {
    const EntityPosition& place = *hero.Positioning;
    const glm::vec3 before = view.transform.Position();
    view.transform.SetPosition(WorldViewUtils::ToVector3XZ(place.ViewPredictedPosition));
    FVector way = place.ViewPredictedTargetPosition.value_or(hero.TargetPosition()) -
                  place.ViewPredictedPosition;
    // After the match nobody arrives where he was going: he stops instead of running on the spot.
    if (hero.World->HasEnded() && view.transform.Position() == before) way = {};
    const Moment now{
        hero, animator, settings, view.transform.Rotation(), way, view.GetEngine()->time.delta};

    const FVector aim = AimOf(hero);
    const bool isReady = animator.IsInAimingState() || !animator.HasAnimator();
    const glm::quat resting = CalculateBodyRotation(now);
    const Stance stance =
        aim.HasMagnitude() && isReady ? Aim(now, aim) : Stance{.body = resting, .chest = resting};
    if (hero.CharacterTemplate->rotateVisuals) {
        view.transform.SetRotation(stance.body);
        animator.SetUpperBodyRotation(stance.chest);
    }

    const FixedNumber usual = std::max(place.SpeedModifiers.BaseValue(), FixedNumber::Half);
    const float forward = std::min(place.Speed() / usual, way.Magnitude()).FloatValue();
    animator.SetMovementSpeed(stance.walksBackwards ? -forward : forward);
    animator.SetWantsToAim(aim.HasMagnitude());
    animator.SetHeight(Height());
}

}  // namespace grindle
