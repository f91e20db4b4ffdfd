/*
 * Draws a bar of health with its shield and the marks between portions. SetBars stores the values
 * and asks for a new picture only when one of them changes; Draw works with shares of the longest
 * value.
 */
#include "worldview/overlays/segmented_bar_element.h"

#include <algorithm>
#include <cmath>

#include "app/config/game_config_handle.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/render/sprites/sprite_batch.h"

namespace grindle {

void SegmentedBarElement::Inject(Container& scope) {
    scope.Find(config_);
}

void SegmentedBarElement::SetBars(float health, float healthWithShield, float maxHealth) {
    // The maximum is at least 1, so the shares never divide by zero. With health 100, 150 with
    // shield and a maximum of 120, it becomes 150: health fills two thirds and the shield the
    // rest.
    const int max =
        std::max(1, static_cast<int>(std::lrint(std::max(healthWithShield, maxHealth))));
    if (health == health_ && healthWithShield == healthWithShield_ && max == max_) return;
    health_ = health;
    healthWithShield_ = healthWithShield;
    if (std::exchange(max_, max) != max && config_) {
        const auto& overlay = OverlayUiOf(config_->Data());
        // The divisions depend on the maximum alone; if the config has none for it, the last
        // number stays.
        divisions_ = GetHealthBarDivisions(overlay, static_cast<float>(max)).value_or(divisions_);
    }
    Changed();
}

void SegmentedBarElement::Draw(SpriteBatch& batch, const Rect& area, Colour tint) {
    constexpr float kEdge = 2;
    constexpr float kCorner = 3;
    const float alpha = tint.a;
    const auto part = [&](float from, float to, Colour colour) {
        // Slivers below half a percent of the width are left out.
        if (to - from < 0.005f) return;
        const float width = area.Size().x;
        batch.Box({{area.min.x + from * width, area.min.y}, {area.min.x + to * width, area.max.y}},
                  kCorner, {.colour = colour.WithAlpha(colour.a * alpha)});
    };
    batch.Box(area.Grown(kEdge), kCorner + kEdge, {.colour = back_.WithAlpha(back_.a * alpha)});
    const float health = std::clamp(HealthPercent(), 0.0f, 1.0f);
    part(health, std::clamp(ShieldPercent(), 0.0f, 1.0f), shield_);
    part(0, health, tint);
    const float mark = 1 / area.Size().x;
    for (int i = 1; i < divisions_; ++i) {
        const float at = static_cast<float>(i) / static_cast<float>(divisions_);
        // The added 0.005 keeps a mark above the least width that part draws. On a bar 400 wide,
        // 1.4 / 400 = 0.0035 alone would be dropped.
        part(at - mark * 0.7f, at + mark * 0.7f + 0.005f, back_.WithAlpha(0.7f));
    }
}

}  // namespace grindle
