/*
 * Covers how experience turns into levels, how much of a gain a hero may keep, and what the levels
 * of a gear unlock. Levels count from 1 while the rows behind them count from 0, and a cost of -1
 * means that there is no such level.
 */
#include "config/rules/levels.h"

#include <gtest/gtest.h>

#include "support/loaded_config.h"

namespace grindle {
namespace {

// The experience that levels 1 to n take.
XpRequired Costs(std::vector<int> costs) {
    return [costs = std::move(costs)](int level) {
        return level > 0 && level <= static_cast<int>(costs.size()) ? costs[level - 1] : -1;
    };
}

TEST(Levels, RiseAndFallWithExperience) {
    struct Case {
        int level, xp, newLevel, newXp;
    };
    // From level 1, 350 pays 100 for level 2 and 200 for level 3, and the 50 left over are dropped
    // at the top. Going down, -120 at level 3 takes back its 200 and leaves 80 at level 2. Nobody
    // falls below level 1 with 0.
    for (const Case& c :
         {Case{1, 350, 3, 0}, Case{1, 250, 2, 150}, Case{2, 150, 2, 150}, Case{3, 40, 3, 0},
          Case{3, -120, 2, 80}, Case{2, -300, 1, 0}, Case{0, 0, 1, 0}, Case{9, -1, 8, 0}}) {
        int level = c.level, xp = c.xp;
        UpdateLevelBasedOnXP(level, xp, Costs({0, 100, 200}));
        EXPECT_EQ(std::pair(level, xp), std::pair(c.newLevel, c.newXp)) << c.level << " " << c.xp;
    }
}

TEST(Levels, CapWhatAHeroGains) {
    const XpRequired costs = Costs({0, 10, 20, 100, 200, 300});
    // The limit is level 5 with 30: 50 are missing to level 4, 200 more lead to level 5, and 30
    // may lie on top, 280 in all.
    EXPECT_EQ(GetCappedXpGain(3, 50, 1000, 5, 30, costs), 50 + 200 + 30);
    EXPECT_EQ(GetCappedXpGain(3, 50, 60, 5, 30, costs), 60);
    EXPECT_EQ(GetCappedXpGain(3, 50, 0, 5, 30, costs), 0);
    EXPECT_EQ(GetCappedXpGain(6, 0, 10, 5, 30, costs), 0);
    // He already has 40 where 30 are allowed, so he gains nothing, but loses nothing either.
    EXPECT_EQ(GetCappedXpGain(5, 40, 10, 5, 30, costs), 0);
    EXPECT_THROW(GetCappedXpGain(1, 0, -1, 5, 30, costs), ArgumentError);
}

TEST(Levels, OfGearUnlockGemsAndTheUltimate) {
    GameConfig config;
    GearLevelsTemplate table;
    table.id = "table";
    for (const int slots : {1, 0, 2, 1, 3}) {
        GearLevelTemplate level;
        level.xpRequired = 100;
        level.gemSlots = slots;
        table.levels.push_back(level);
    }
    GearTemplate gear;
    gear.id = 1;
    gear.leveling_id = "table";
    config.gears = {gear};
    config.gearLeveling = {table};
    const LoadedConfig loaded(config);
    const GearTemplate& worn = *loaded->GetGearById(1);

    EXPECT_EQ(GearMinLevelUnlockedUltimate(worn), 5);  // no row has it, yet the top level does
    EXPECT_FALSE(GearLevelUnlockedUltimate(worn, 4));
    EXPECT_EQ(GearLevelUnlockedGemSlots(worn, 1), 0);  // whatever its row says
    // The row of level 4 says 1, but the 2 places of level 3 are kept.
    EXPECT_EQ(GearLevelUnlockedGemSlots(worn, 4), 2);
    EXPECT_EQ(GearLevelUnlockedGemSlots(worn, 99), 3);
    EXPECT_EQ(GearMinLevelUnlockedGemSlots(worn, 2), 3);
    EXPECT_EQ(GearLevelMaxGemSlots(worn), 3);
    // The cached number is a running sum: three rows of 100 each.
    EXPECT_EQ(GetGearLevel(worn.leveling(), 3)->cache_RawXpRequired, 300);
    EXPECT_EQ(GetGearLevel(worn.leveling(), 0), nullptr);
    EXPECT_EQ(GetGearLevel(worn.leveling(), 6), nullptr);

    GearTemplate bare;
    bare.leveling_id.clear();
    EXPECT_EQ(GearLevelMaxGemSlots(bare), 0);
}

}  // namespace
}  // namespace grindle
