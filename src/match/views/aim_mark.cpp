/*
 * Draws the aim of the user's hero on the floor. Draw leaves early when there is nothing to aim
 * with, picks the weapon, reads its distance and width with the modifiers applied, and hands them
 * to the method for the ability's shape. Each shape is painted twice: pale at full size, then
 * stronger at the share that ReadinessOf gives, from which the filling comes.
 */
#include "match/views/aim_mark.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "config/gameplay/abilities.h"
#include "config/modifiers/value_modifiers.h"
#include "engine/render/palette.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {
namespace {

constexpr Colour kWaiting = palette::kPaper.WithAlpha(0.14f);
constexpr Colour kReady = palette::kPaper.WithAlpha(0.22f);

glm::vec2 OnFloor(FVector way) {
    return {way.X().FloatValue(), way.Y().FloatValue()};
}

}  // namespace

// With the mouse no weapon is chosen before it fires: then the first one is shown.
void AimMark::Draw(DrawList& list) {
    if (!hero_ || !hero_->IsAlive() || hero_->World->HasEnded()) return;
    const EntityCharacterInput& input = *hero_->ControlInput;
    const FVector aim = input.UserInputAim();
    if (!aim.HasMagnitude() || input.AimingDistance <= 0) return;
    const bool isChosen = input.ActiveAimingWeapon != WeaponTypeAssignment::None;
    const auto weapon =
        isChosen ? input.ActiveAimingWeaponWithUltimateSwap() : WeaponTypeAssignment::Primary;
    const AbilityTemplate* ability = hero_->Abilities->GetCurrentWeaponAbility(weapon);
    if (!ability || !ability->showAreaHighlight) return;
    // The mark has to use the modified values, or it would show the bare template while a modifier
    // changes the weapon.
    const auto modified = [&](const Box<ModifiableValue>& value) {
        return ValueModifierUtils::GetModified(value,
                                               hero_->Abilities->GetCurrentWeaponModifiers(weapon))
            .FloatValue();
    };
    // The shapes below are given relative to this point, which is why the cone starts at {0, 0}.
    list.MarkFloor(Object().transform.Position());
    const float range = modified(ability->distance);
    const float width = modified(ability->width);
    const float ready = ReadinessOf(*ability);
    switch (ability->aimingType) {
        case AimingType::Directional:
            return DrawStrip(list, aim, range, width, ready);
        case AimingType::Cone:
            return DrawCone(list, aim, range, width, ready);
        case AimingType::Area:
            return DrawArea(list, aim, width, ready);
        default:
            return;
    }
}

float AimMark::ReadinessOf(const AbilityTemplate& ability) const {
    const AbilityState* state = hero_->Abilities->TryGetState(ability);
    // A weapon without a state, or one that is held down, counts as ready. While it cools down, a
    // display progress of 0.25 gives 0.75.
    const bool waits = state && state->CoolingDown() && !state->HoldingDown;
    return waits ? 1 - state->DisplayProgress().FloatValue() : 1;
}

void AimMark::DrawStrip(DrawList& list, FVector aim, float range, float width, float ready) const {
    constexpr float kNarrowest = 0.34f;
    constexpr float kFromHero = 0.9f;
    const RayCast ray(hero_->Positioning->ViewPredictedPosition, aim,
                      FixedNumber::FromUnreliable(range), FixedNumber::Zero);
    RayCastResult wall;
    hero_->World->Layout->TestRay(ray, wall, PhysicsUtils::ShootObstaclesMask, hero_);
    const float reach = wall.Success ? wall.distance.FloatValue() : range;
    // With a wall nearer than the start of the strip, the strip would run backwards.
    if (reach <= kFromHero) return;
    const glm::vec2 way = OnFloor(aim);
    const float thick = std::max(kNarrowest, width);
    list.marks.Line(way * kFromHero, way * reach, thick, {.colour = kWaiting, .blur = 0.05f});
    // The filling grows from the near end, not from the hero: with a reach of 5.9 and half ready
    // it ends at 0.9 + 5 * 0.5 = 3.4.
    list.marks.Line(way * kFromHero, way * (kFromHero + (reach - kFromHero) * ready), thick,
                    {.colour = kReady, .blur = 0.05f});
}

// As wide to each side as it hits.
void AimMark::DrawCone(DrawList& list, FVector aim, float range, float width, float ready) const {
    const glm::vec2 way = OnFloor(aim);
    // With x first, the angle counts from the y axis: an aim of (0, 1) gives 0, and (1, 0) a
    // quarter turn.
    const float middle = std::atan2(way.x, way.y);
    // The width is in degrees to one side, so 30 opens a cone of 60. More than 180 would overlap
    // itself.
    const float half = glm::radians(std::min(width, 180.0f));
    list.marks.Pie({0, 0}, range, middle - half, half * 2, {.colour = kWaiting});
    // Opens from the middle to both sides: at 30 degrees and half ready it covers 15 to each side.
    list.marks.Pie({0, 0}, range, middle - half * ready, half * 2 * ready, {.colour = kReady});
}

void AimMark::DrawArea(DrawList& list, FVector aim, float width, float ready) const {
    // An area lies where the user aims, so the aiming distance counts here and the ability's range
    // does not.
    const glm::vec2 centre = OnFloor(aim * hero_->ControlInput->AimingDistance);
    const float radius = std::max(1.0f, width);
    list.marks.Disc(centre, radius,
                    {.colour = kWaiting, .border = palette::kPaper, .borderWidth = 0.08f});
    list.marks.Disc(centre, radius * ready, {.colour = kReady});
}

}  // namespace grindle
