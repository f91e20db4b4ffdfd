/*
 * Draws the round weapon buttons in the lower right corner for a living hero while the match runs.
 * DrawWeapons turns each ability's state into a share that is still to wait, from 0 for ready to 1
 * for just used, and DrawButton covers that share of the face.
 */
#include <glm/gtc/constants.hpp>

#include "match/hud/hud_parts.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

struct Button {
    // Both parts count inwards from the corner: on a page 1280 wide, {82, 84} puts the centre at x
    // 1198 and y 84.
    glm::vec2 fromCorner;  // lower right
    float radius;
    Colour colour;
    const char* label;
};

// Dark as far as the weapon still waits, like the face of a clock.
void DrawButton(const HudPage& page, const Button& button, float waits) {
    const glm::vec2 centre(page.Size().x - button.fromCorner.x, button.fromCorner.y);
    // Drawn first, so that the button covers all but the rim and the lower edge of this shadow.
    page.batch.Disc(centre - glm::vec2(0, 4), button.radius + 4,
                    {.colour = palette::kInk.WithAlpha(0.6f)});
    page.batch.Disc(centre, button.radius,
                    {.colour = button.colour, .border = palette::kPaper, .borderWidth = 4});
    if (waits > 0.01f) {
        // The wait is a share of a full turn: 0.25 covers a quarter of the face. Shares up to 0.01
        // are left out as too thin to see.
        page.batch.Pie(centre, button.radius - 4, 0, -waits * glm::two_pi<float>(),
                       {.colour = palette::kInk.WithAlpha(0.7f)});
    }
    page.Centred(button.label, centre, button.radius * 0.4f);
}

// With 3 seconds left of 12 this gives 0.25. A missing ability or state counts as ready, and so
// does a total of 0, by which it could not divide.
float WaitOf(const Entity& hero, WeaponTypeAssignment weapon) {
    const AbilityTemplate* ability = hero.Abilities->GetCurrentWeaponAbility(weapon);
    const AbilityState* state = ability ? hero.Abilities->TryGetState(*ability) : nullptr;
    if (!state || state->TotalTime() <= 0) return 0;
    return (state->TotalLeft() / state->TotalTime()).FloatValue();
}

}  // namespace

void DrawWeapons(const HudPage& page, const GameWorld& world) {
    const Entity* hero = world.Players->UserEntity();
    if (!hero || !hero->IsAlive() || world.HasEnded()) return;
    DrawButton(page, {{82, 84}, 50, palette::kFriend, "Fire"},
               WaitOf(*hero, WeaponTypeAssignment::Primary));
    DrawButton(page, {{192, 62}, 36, palette::kHeal, "Right"},
               WaitOf(*hero, WeaponTypeAssignment::Secondary));
    if (const EntityUltimateCharge* ultimate = hero->UltimateCharge) {
        // The ultimate counts upwards, so its progress is turned round: 0.7 charged leaves 0.3
        // dark, and an active one leaves nothing.
        const float full = ultimate->Active() ? 1 : ultimate->DisplayProgress().FloatValue();
        DrawButton(page, {{70, 194}, 36, palette::kGold, "Space"}, 1 - full);
    }
}

}  // namespace grindle
