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
        for (float mark = kPiece; mark < full; mark += kPiece) {
            const float x = bar.min.x + mark / full * kSize.x;
            page.batch.Box({{x - 0.5f, bar.min.y}, {x + 0.5f, bar.max.y}}, 0,
                           {.colour = palette::kInk.WithAlpha(0.6f)});
        }
        page.Centred(hero.Owner.Name(), {bar.Centre().x, bar.max.y + 10}, 13);
    });
}

void CombatText::Draw(const HudPage& page, const GameWorld& world, double now) {
    constexpr double kSeconds = 0.8;
    ForEachHero(world, [&](const Entity& hero) {
        const float health = hero.Health().FloatValue();
        const auto known = health_.try_emplace(hero.Uid, health).first;
        const int change = static_cast<int>(std::lround(health - known->second));
        if (change == 0) return;
        known->second = health;
        numbers_.push_back({HeadOf(hero), change, now});
    });
    while (!numbers_.empty() && now - numbers_.front().born > kSeconds) numbers_.pop_front();
    for (const Number& number : numbers_) {
        const auto age = static_cast<float>((now - number.born) / kSeconds);
        const Colour colour = number.amount > 0 ? palette::kHeal : palette::kGold;
        const glm::vec2 aside(static_cast<float>(number.amount * 7 % 23), 24 + 38 * age);
        page.Centred(std::to_string(std::abs(number.amount)), page.Find(number.place) + aside, 20,
                     colour.WithAlpha(1 - age * age));
    }
}

}  // namespace grindle
