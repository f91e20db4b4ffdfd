/*
 * Draws the touch controls of the user's hero on the HUD page. DrawControls goes through the
 * buttons and picks a look for each from the weapons it triggers. A held button that moves the
 * hero or is visible becomes a stick that follows the finger; otherwise a visible button with a
 * usable weapon is drawn at rest, darkened by the share of its wait still left. Nothing is kept
 * between pictures.
 */
#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>

#include "match/controls/touch_controls.h"
#include "match/hud/hud_parts.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/entities/entity.h"

namespace grindle {
namespace {

struct Look {
    WeaponTypeAssignment weapon;
    Colour colour;
    const char* label;  // what it is without a thumb
};
constexpr Look kLooks[] = {
    {WeaponTypeAssignment::Primary, palette::kFriend, "Fire"},
    {WeaponTypeAssignment::Secondary, palette::kHeal, "Right"},
    {WeaponTypeAssignment::StartUltimate, palette::kGold, "Space"},
};

// What the button does first of all.
const Look* LookOf(const ButtonControlConfig& button, const HeroActions& hero) {
    // The order decides: a button with Primary on press and Secondary on release looks like
    // Primary, unless the hero lacks that weapon. Weapons outside kLooks are skipped, and null
    // means that none fits.
    for (const auto weapon : {button.press, button.tap, button.release, button.swipe}) {
        const auto fits = [&](const Look& look) { return look.weapon == weapon; };
        const auto look = std::find_if(std::begin(kLooks), std::end(kLooks), fits);
        if (look != std::end(kLooks) && hero.Has(weapon)) return look;
    }
    return nullptr;
}

// From 1 to 0, when the weapon is ready.
float WaitOf(const Entity& hero, WeaponTypeAssignment weapon) {
    if (weapon == WeaponTypeAssignment::StartUltimate) {
        const EntityUltimateCharge& ultimate = *hero.UltimateCharge;
        // The ultimate is charged rather than timed: progress of 0.25 leaves 0.75 to wait. While
        // it is active nothing is darkened.
        return ultimate.Active() ? 0 : 1 - ultimate.DisplayProgress().FloatValue();
    }
    const AbilityTemplate* ability = hero.Abilities->GetCurrentWeaponAbility(weapon);
    const AbilityState* state = ability ? hero.Abilities->TryGetState(*ability) : nullptr;
    // Without an ability, a state or a duration the weapon counts as ready; this also keeps the
    // division below from a zero. With 3 of 12 seconds left the result is 0.25.
    if (!state || state->TotalTime() <= 0) return 0;
    return (state->TotalLeft() / state->TotalTime()).FloatValue();
}

// Dark as far as the weapon still waits, like the face of a clock.
void DrawButton(const HudPage& page, glm::vec2 centre, float radius, const Look& look,
                float waits) {
    // Four lower and four larger than the button, so it meets the upper edge and shows as a dark
    // rim of 8 below.
    page.batch.Disc(centre - glm::vec2(0, 4), radius + 4,
                    {.colour = palette::kInk.WithAlpha(0.6f)});
    page.batch.Disc(centre, radius,
                    {.colour = look.colour, .border = palette::kPaper, .borderWidth = 4});
    if (waits > 0.01f) {
        // Drawn over the coloured disc but under the label, so the label stays readable. A wait of
        // 0.25 covers a quarter turn.
        page.batch.Pie(centre, radius - 4, 0, -waits * glm::two_pi<float>(),
                       {.colour = palette::kInk.WithAlpha(0.7f)});
    }
    page.Centred(look.label, centre, radius * 0.4f);
}

void DrawStick(const HudPage& page, const TouchButton& button, Colour colour) {
    constexpr float kKnob = 30;
    const glm::vec2 base = page.OnPage(button.Base());
    const glm::vec2 way = page.OnPage(button.Point()) - base;
    const float reach = button.position.stickRadius;
    page.batch.Disc(base, reach,
                    {.colour = palette::kInk.WithAlpha(0.25f),
                     .border = palette::kPaper.WithAlpha(0.6f),
                     .borderWidth = 3});
    // The knob stays under the finger up to the stick's reach, then stops at the rim: with a reach
    // of 50 and a finger 100 away, the factor is 0.5. The lower bound of 0.01 avoids dividing by
    // zero when the finger rests on the base.
    page.batch.Disc(base + way * std::min(1.0f, reach / std::max(glm::length(way), 0.01f)), kKnob,
                    {.colour = colour, .border = palette::kPaper, .borderWidth = 3});
}

}  // namespace

void DrawControls(const HudPage& page, const TouchControls& controls) {
    const HeroActions& actions = controls.Actions();
    const Entity* hero = actions.Hero();
    // The waits below are read from the hero, so without one no controls are drawn.
    if (!hero) return;
    for (const auto& button : controls.Buttons()) {
        const Look* look = LookOf(button->config, actions);
        // A movement stick appears under the finger even where its button is not visible at rest.
        // It needs no look, and is then paper-coloured.
        if (button->Finger() && (button->config.movement || button->position.visible)) {
            DrawStick(page, *button, look ? look->colour : palette::kPaper);
        } else if (look && button->position.visible) {
            DrawButton(page, TouchControls::RestOf(button->position, page.Size()),
                       TouchControls::RadiusOf(button->position), *look,
                       WaitOf(*hero, look->weapon));
        }
    }
}

}  // namespace grindle
