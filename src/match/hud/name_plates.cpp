/*
 * Draws a plate for each living hero whom the user can see: a bar of health and shield with marks
 * on it, and the owner's name. ForEachHero picks the heroes, HeadOf gives a place in the world,
 * and the page turns that into a place for the bar.
 */
#include <algorithm>

#include "match/hud/hud_parts.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/runtime/world_view_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_player.h"

namespace grindle {
namespace {

constexpr float kHeadHeight = 2.3f;

template <class Visit>
void ForEachHero(const GameWorld& world, Visit visit) {
    for (const Ref<Entity>& entity : world.Entities->Entities()) {
        if (entity->CharacterTemplate && entity->IsAlive()) visit(*entity);
    }
}

glm::vec3 HeadOf(const Entity& hero) {
    glm::vec3 place = WorldViewUtils::ToVector3XZ(hero.Positioning->ViewPredictedPosition);
    // The height is set and not added, so it is the same for all heroes.
    place.y = kHeadHeight;
    return place;
}

}  // namespace

void DrawNamePlates(const HudPage& page, const GameWorld& world, const WorldScenoHooks& hooks) {
    constexpr glm::vec2 kSize(74, 10);
    constexpr float kPiece = 25;  // of health, between two marks
    ForEachHero(world, [&](const Entity& hero) {
        if (!hero.UserCanSeeEntity()) return;
        const Rect bar = Rect::Around(page.Find(HeadOf(hero)), kSize);
        page.batch.Box(bar.Grown(2), 4, {.colour = palette::kInk});
        // Health and shield together can exceed the maximum, and the bar is then scaled to their
        // sum. With a maximum of 100, 80 health and 40 shield, full is 120: health ends at 0.67 of
        // the bar and the shield at 1.
        const float full = std::max(hero.MaxHealth(), hero.HealthWithShield()).FloatValue();
        const auto part = [&](float from, float to, Colour colour) {
            if (to - from < 0.01f) return;
            page.batch.Box(
                {{bar.min.x + from * kSize.x, bar.min.y}, {bar.min.x + to * kSize.x, bar.max.y}}, 2,
                {.colour = colour});
        };
        const float health = hero.Health().FloatValue() / full;
        part(0, health, hooks.GetTeamColor(hero.Team()));
        part(health, hero.HealthWithShield().FloatValue() / full, palette::kPaper);
        // No mark falls on either end: with 120 they stand at 25, 50, 75 and 100, about 15.4 units
        // apart on the bar of 74.
        for (float mark = kPiece; mark < full; mark += kPiece) {
            const float x = bar.min.x + mark / full * kSize.x;
            page.batch.Box({{x - 0.5f, bar.min.y}, {x + 0.5f, bar.max.y}}, 0,
                           {.colour = palette::kInk.WithAlpha(0.6f)});
        }
        page.Centred(hero.Owner.Name(), {bar.Centre().x, bar.max.y + 10}, 13);
    });
}

}  // namespace grindle
