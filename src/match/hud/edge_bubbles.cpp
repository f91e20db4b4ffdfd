/*
 * Shows bubbles at the rim of the page for living teammates and objectives that are out of sight.
 * DrawEdgeBubbles projects each position onto the page, skips what can be seen and clamps the rest
 * to a margin. Once the list is complete, KeepApart pushes overlapping bubbles inwards, and only
 * then are they drawn, each with an arrow towards what it stands for.
 */
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <vector>

#include "match/hud/hud_parts.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/runtime/world_view_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/entity_objective_interest.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/world_layout.h"

namespace grindle {
namespace {

constexpr float kRadius = 18;

struct Bubble {
    glm::vec2 place;  // at the edge
    glm::vec2 way;    // to what it stands for
    Colour colour;
    float health;  // 0: an objective
};

// What has no room of its own moves towards the middle.
void KeepApart(std::vector<Bubble>& bubbles, glm::vec2 middle) {
    constexpr float kRoom = 2 * kRadius + 4;
    // Each bubble is compared only with later ones, so of an overlapping pair just the earlier
    // moves and the last stays put. Otherwise both would give way together and still overlap.
    for (size_t i = 0; i < bubbles.size(); ++i) {
        float push = 0;
        for (size_t j = i + 1; j < bubbles.size(); ++j) {
            const float distance = glm::distance(bubbles[i].place, bubbles[j].place);
            // Nothing from 40 units on, 1 at the same spot. Two bubbles 20 apart give 0.5, which
            // moves the first by 20; several neighbours add up.
            push += std::max(0.0f, 1 - distance / kRoom);
        }
        bubbles[i].place += glm::normalize(middle - bubbles[i].place) * kRoom * push;
    }
}

void DrawBubble(const HudPage& page, const Bubble& bubble) {
    constexpr float kArrow = 1.1f;  // radians
    // With x before y the angle is measured from the upward axis: a way of (0, 1) gives 0, and (1,
    // 0) a quarter turn.
    const float angle = std::atan2(bubble.way.x, bubble.way.y);
    // Drawn first, so that the discs cover its inner part and only the tip beyond them remains as
    // an arrow.
    page.batch.Pie(bubble.place, kRadius + 15, angle - kArrow / 2, kArrow,
                   {.colour = palette::kPaper});
    page.batch.Disc(bubble.place, kRadius + 3, {.colour = palette::kInk});
    if (bubble.health > 0) {
        page.batch.Pie(bubble.place, kRadius, 0, bubble.health * glm::two_pi<float>(),
                       {.colour = bubble.colour});
    } else {
        page.batch.Disc(bubble.place, kRadius,
                        {.colour = palette::kNight, .border = bubble.colour, .borderWidth = 7});
    }
}

}  // namespace

void DrawEdgeBubbles(const HudPage& page, const GameWorld& world, const WorldScenoHooks& hooks) {
    constexpr glm::vec2 kLeast(40, 40);
    // Taken from the far corner, as y grows upwards. On a page of 1920 by 1080, a point at (2500,
    // 1200) lands at (1880, 985).
    constexpr glm::vec2 kFromTop(40, 95);  // scores stay free
    constexpr float kHeight = 1.5f;
    const glm::vec2 middle = page.Size() * 0.5f;
    std::vector<Bubble> bubbles;
    const auto add = [&](FVector position, Colour colour, float health) {
        glm::vec3 point = WorldViewUtils::ToVector3XZ(position);
        point.y = kHeight;
        const glm::vec2 seen = page.Find(point);
        // The page is widened by a bubble's radius, so what is only just past the edge gets no
        // bubble yet.
        if (Rect::At({0, 0}, page.Size()).Grown(kRadius).Contains(seen)) return;
        // The way uses the point before clamping; the clamped place would turn the arrow away from
        // the real direction.
        bubbles.push_back(
            {glm::clamp(seen, kLeast, page.Size() - kFromTop), seen - middle, colour, health});
    };
    for (const Ref<Entity>& hero : world.Entities->Entities()) {
        if (!hero->CharacterTemplate || !hero->IsAlive() || hero == hooks.UserEntity() ||
            hero->Team() != hooks.UserTeam()) {
            continue;
        }
        add(hero->Positioning->ViewPredictedPosition, hooks.GetTeamColor(hero->Team()),
            (hero->HealthWithShield() / hero->MaxHealth()).FloatValue());
    }
    // Goals are added after the heroes, so where the two overlap it is the hero's bubble that
    // moves. Goals that are neither control zones nor flag spawns get none.
    for (const IEntityObjectiveInterest* goal : world.Layout->ObjectiveInterests) {
        if (!goal->Enabled()) continue;
        if (const auto* zone = dynamic_cast<const EntityControlZone*>(goal)) {
            add(goal->Position(), hooks.GetTeamColor(zone->OwningTeam()), 0);
        } else if (dynamic_cast<const LvlPickupFlagSpawnNode*>(goal)) {
            add(goal->Position(), palette::kGold, 0);
        }
    }
    KeepApart(bubbles, middle);
    for (const Bubble& bubble : bubbles) DrawBubble(page, bubble);
}

}  // namespace grindle
