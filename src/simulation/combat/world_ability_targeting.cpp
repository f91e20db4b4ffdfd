/*
 * Picks the targets of a cast. FindTargets packs its input into a Search and runs one of two
 * searches, around a point or along the producer's facing. Both walk the world's targetable
 * entities, drop those that the ability may not hit, that are out of reach or out of sight, and
 * score the rest. Order then sorts or shuffles them, and only after that is the list cut to the
 * wanted count. The matching rules are static and know nothing of distance, so other code can ask
 * them alone.
 */
#include "simulation/combat/world_ability_targeting.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "foundation/utils/lists.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_teams.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/line_geometry.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {

// The input of one FindTargets call, held by reference and pointer, so it must not outlive that
// call.
struct WorldAbilityTargeting::Search {
    Entity& producer;
    const AbilityTemplate& ability;
    const ValueModifiers* modifiers;
    int frame;
    int sightTestMask;

    FixedNumber Modified(const Box<ModifiableValue>& value) const {
        return ValueModifierUtils::GetModified(value, modifiers);
    }
};

// The order of the tests matters. Self comes before the threat test, so an entity without threat
// can still target itself. Team 0 comes before the team comparison, so two different entities of
// team 0 are neutral to each other, not friendly. An empty list matches enemies only.
bool WorldAbilityTargeting::TargetTypeMatches(const List<TargetingType>& types, const Entity& self,
                                              const Entity& other) {
    if (&other == &self) return Contains(types, TargetingType::Self);
    if (other.TemplateClass().threat2dp < 1) return false;
    if (other.Team() == 0) return Contains(types, TargetingType::Neutral);
    if (other.Team() == self.Team()) return Contains(types, TargetingType::OtherFriendly);
    return types.empty() || Contains(types, TargetingType::Enemy);
}

bool WorldAbilityTargeting::TargetingMatches(const Entity& self, const AbilityTemplate& ability,
                                             const Entity& other) {
    if (ability.targetHeroesOnly && other.Parent()) return false;
    // Invisibility hides an entity only from other teams, and not from abilities that include the
    // invisible.
    const bool visible = ability.includeInvisible || other.Team() == self.Team() ||
                         other.Effects->InvisibilityLock.IsReleased();
    return visible && TargetTypeMatches(ability.targetTypes, self, other);
}

// The Uid decides between equal scores because std::sort does not keep the order of equal items;
// without it, ties could fall differently from one build to another.
bool WorldAbilityTargeting::ComesBefore(const CastDataTarget& a, const CastDataTarget& b) {
    return a.Score != b.Score ? a.Score > b.Score : a.Target->Uid < b.Target->Uid;
}

void WorldAbilityTargeting::FindTargets(Entity& producer, const AbilityTemplate& ability,
                                        FVector aimPosition, List<CastDataTarget>& results,
                                        const ValueModifiers* modifiers, int frame) {
    const int count =
        FixedMath::RoundToInt(ValueModifierUtils::GetModified(ability.targetCount, modifiers, 1));
    const bool selfOnly =
        ability.targetTypes.size() == 1 && ability.targetTypes[0] == TargetingType::Self;
    // A self-only ability that wants a target needs no search, as the answer is known. With a
    // count below 1 the search still runs, and a random order still draws from World->Random,
    // although the cut below leaves nothing.
    if (count < 1 || !selfOnly) {
        // A bit set by either the ability or the producer's team takes part in the sight test.
        const int sightTestMask =
            ability.sightTestMask | World->Teams->MasksOf(producer.Team()).InvertedAreaMask;
        const Search search{producer, ability, modifiers, frame, sightTestMask};
        if (ability.aimingType == AimingType::Area) {
            FindLocationalTargets(search, aimPosition, results);
        } else if (ability.aimingType != AimingType::Unknown) {
            FindLineSightTargets(search, results);
        }
    }
    if (results.empty() && selfOnly) {
        results.push_back({.Target = producer, .Score = FixedNumber::FromInt(100)});
    }
    // A negative count must become 0 before the cast, or it would turn into a huge size and
    // nothing would be cut.
    const auto wanted = static_cast<size_t>(std::max(count, 0));
    if (results.size() > wanted) results.resize(wanted);
}

// Serves two shapes: a straight strip for Directional and a cone for the other aiming types. The
// targets' positions are those of the search frame, while the producer's is the present one.
void WorldAbilityTargeting::FindLineSightTargets(const Search& search,
                                                 List<CastDataTarget>& results) {
    // A cone also hits what is outside its angle but this near to its middle, squared.
    constexpr FixedNumber kConeSide = FixedNumber(49152);
    constexpr FixedNumber kRightAngle = FixedNumber::FromInt(90);
    Entity& producer = search.producer;
    FVector forward = producer.Facing();
    if (!forward.HasMagnitude()) {
        forward = producer.Positioning->PositionMovementDirection().Normalized();
    }
    const FixedNumber range = search.Modified(search.ability.distance);
    // The configured width spans both sides. For a strip it is a length, for a cone an angle: 60
    // allows 30 degrees to either side.
    const FixedNumber width = search.Modified(search.ability.width) / 2;
    const FVector from = producer.Position();
    const FVector end = from + forward * range;
    World->Entities->ForEachTargetable([&](Entity& entity) {
        if (!TargetingMatches(producer, search.ability, entity)) return true;
        const FVector position = entity.Positioning->GetPositionAtFrame(search.frame);
        const FixedNumber radius = entity.Positioning->PhysicalRadius();
        const FVector way = position - from;
        // Measured to the target's edge: a centre 5 away with radius 1 is at distance 4, and
        // overlapping counts as 0.
        const FixedNumber distance = FixedMath::Max(FixedNumber::Zero, way.Magnitude() - radius);
        if (distance > range) return true;
        const FVector direction = way.Normalized();
        const bool isSelf = &entity == &producer;
        // The producer has no direction to itself, so its angle is set rather than computed.
        const FixedNumber angle = isSelf ? FixedNumber::Zero : forward.GetAngle(direction);
        const FixedNumber aside =
            (position - ClosestPointOnLine(from, end, position)).SqrMagnitude();
        if (search.ability.aimingType == AimingType::Directional) {
            // The target's circle only has to touch the strip: a half width of 1 and a radius of
            // 0.5 reach 1.5, compared as 2.25 because aside is squared.
            const FixedNumber reach = FixedMath::Max(FixedNumber::Zero, width + radius);
            if (angle > kRightAngle || aside > reach * reach) return true;
        } else if (angle > width && (angle >= kRightAngle || aside > kConeSide)) {
            // Outside its angle the cone still takes what lies less than 90 degrees off and close
            // to the middle line. The limit of 49152 is 0.75 with sixteen fraction bits, so about
            // 0.87 units. This matters close to the producer, where a small step aside is already
            // a wide angle.
            return true;
        }
        // Comes last, so that only entities within the shape cost a ray.
        if (!CanSee(search, from, direction, distance)) return true;
        // One unit of distance weighs as much as 5 degrees. With a half width of 30, a target 10
        // degrees off at distance 2 scores 10 and one straight ahead at distance 5 scores 5, so
        // the nearer one wins. The -1000 normally puts the producer behind all others.
        results.push_back({.Target = entity,
                           .Distance = distance,
                           .MaxRange = range,
                           .Score = isSelf ? FixedNumber::FromInt(-1000)
                                           : (width - angle) - FixedNumber::FromInt(5) * distance});
        return true;
    });
    Order(search.ability, results);
}

void WorldAbilityTargeting::FindLocationalTargets(const Search& search, FVector center,
                                                  List<CastDataTarget>& results) {
    // Here width is the radius around the centre, at least 0.01 even if configured or modified to
    // nothing.
    const FixedNumber range =
        FixedMath::Max(FixedNumber::FromTwoDecimal(1), search.Modified(search.ability.width));
    World->Entities->ForEachTargetable([&](Entity& entity) {
        if (!TargetingMatches(search.producer, search.ability, entity)) return true;
        const FVector way = entity.Positioning->GetPositionAtFrame(search.frame) - center;
        const FixedNumber distance = FixedMath::Max(
            FixedNumber::Zero, way.Magnitude() - entity.Positioning->PhysicalRadius());
        // Sight is tested from the centre, not from the producer, so a wall between the two does
        // not matter here.
        if (distance <= range && CanSee(search, center, way.Normalized(), distance)) {
            results.push_back(
                {.Target = entity, .Distance = distance, .MaxRange = range, .Score = -distance});
        }
        return true;
    });
    Order(search.ability, results);
}

bool WorldAbilityTargeting::CanSee(const Search& search, FVector from, FVector direction,
                                   FixedNumber distance) const {
    RayCastResult result;
    // A ray that hits something means no sight. It ends at the target's edge, and what it hit is
    // not used.
    return !World->Layout->TestRay(RayCast(from, direction, distance, FixedNumber::Zero), result,
                                   search.sightTestMask);
}

void WorldAbilityTargeting::Order(const AbilityTemplate& ability, List<CastDataTarget>& results) {
    if (ability.randomiseTargetOrder) {
        // Draws once per candidate, before the list is cut, so a change to the filters above also
        // shifts every later draw from World->Random.
        GameWorldUtils::Randomise(results, *World->Random);
    } else {
        std::sort(results.begin(), results.end(), ComesBefore);
    }
}

}  // namespace grindle
