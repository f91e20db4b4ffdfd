/*
 * Checks how interface settings become pixels, bar parts and font sizes, above all where a setting
 * is zero or absent and plain arithmetic would give a useless result.
 */
#include "config/rules/ui_measures.h"

#include <gtest/gtest.h>

#include "support/record.h"

namespace grindle {
namespace {

TEST(UiMeasures, TurnInchesIntoPixels) {
    // 0.1 inches at 326 dpi is 32.6 pixels and becomes 33. 0.02 inches at 100 dpi would be 2 but
    // is raised to 7, and zero inches still gives a usable threshold.
    for (const auto& [inches, dpi, pixels] : {std::tuple{0.0f, 320.0f, 16},
                                              {0.02f, 100.0f, 7},
                                              {0.1f, 326.0f, 33},
                                              {0.25f, 200.0f, 50}}) {
        const auto config =
            With<UICommonConfig>([&](auto& common) { common.pixelDragThreshold = inches; });
        EXPECT_EQ(GetPixelDragThreshold(config, dpi), pixels) << inches;
    }
}

TEST(UiMeasures, DivideHealthBars) {
    UIOverlayConfig config;
    EXPECT_EQ(GetHealthBarDivisions(config, 1000), std::nullopt);
    config.healthBarHealthPerDivision = 250;
    // A part that is begun counts: 1100 / 250 is 4.4 and gives 5.
    for (const auto& [health, parts] : {std::pair{1000, 4}, {1100, 5}, {100, 1}}) {
        EXPECT_EQ(GetHealthBarDivisions(config, static_cast<float>(health)), parts) << health;
    }
}

TEST(UiMeasures, DrawLargerDamageLarger) {
    UICombatFeedback config;
    // The sign is ignored, and sizes stay between 24 and 40 however small or large the damage.
    for (const auto& [damage, size] : {std::pair{75, 32}, {-75, 32}, {10, 24}, {500, 40}}) {
        EXPECT_EQ(GetDamageFontSize(config, static_cast<float>(damage)), size) << damage;
    }
    // A range of no width leaves nothing to interpolate over, so the smallest size is expected.
    config.damageValueMax = config.damageValueMin;
    EXPECT_EQ(GetDamageFontSize(config, 75), 24);
}

TEST(UiMeasures, DoWithoutWhatIsNotConfigured) {
    const UIInGameTemplate config;
    EXPECT_EQ(OrDefault(config.overlay).pointScoredDuration, 1);
    const auto overlay = With<UIOverlayConfig>([](auto& made) { made.combatTextAccuracySize = 0; });
    EXPECT_EQ(GetCombatTextCellSize(overlay), 2);
}

}  // namespace
}  // namespace grindle
