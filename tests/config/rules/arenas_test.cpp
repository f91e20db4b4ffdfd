/*
 * Checks the rules around arenas: whose progress an arena shares, which season runs, which reward
 * tier is reached and when a player changes division. Times are plain milliseconds turned into
 * dates by At(), so bounds can be tested exactly. Choosing among seasons or divisions goes through
 * the cache of a LoadedConfig, while rules about a single season take the record itself.
 */
#include "config/rules/arenas.h"

#include <gtest/gtest.h>

#include "support/loaded_config.h"
#include "support/record.h"

namespace grindle {
namespace {

DateTime At(int64_t msecs) {
    return DateTime(std::chrono::milliseconds(msecs));
}

TEST(Arenas, ShareTheChestsOfTheirParents) {
    const auto arena = [](const std::string& id, const std::string& parent) {
        return With<ArenaTemplate>([&](auto& made) {
            made.id = id;
            made.parentProgress_id = parent;
        });
    };
    GameConfig config;
    // C leads through b to a, which answers for itself. Loop names itself as parent, and that must
    // end in an error instead of a search without end.
    config.arenas = {arena("a", ""), arena("b", "a"), arena("c", "b"), arena("loop", "loop")};
    const LoadedConfig loaded(config);
    EXPECT_EQ(GetParentProgressArena(*loaded->GetArenaById("c")).id, "a");
    EXPECT_EQ(GetParentProgressArena(*loaded->GetArenaById("a")).id, "a");
    try {
        GetParentProgressArena(*loaded->GetArenaById("loop"));
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "Loopback arena progress parent detected for loop");
    }
}

TEST(Arenas, HaveSeasonsThatBeginAnew) {
    const auto season = [](const char* id, int64_t start, bool enabled = true) {
        return With<ArenaSeasonTemplate>([&](auto& made) {
            made.id = id;
            made.startTimeMsecs = start;
            made.cycleDurationMsecs = 100;
            made.enabled = enabled;
        });
    };
    GameConfig config;
    config.arenaSeasons = {season("late", 2000), season("first", 1000), season("twin", 2000),
                           season("off", 2500, false)};
    const LoadedConfig loaded(config);
    EXPECT_EQ(FindCurrentSeason(loaded.Cache(), At(999)), nullptr);
    // At 1999 this season has nine full cycles of 100 behind it and is still current: the end of a
    // cycle does not end the season.
    const ArenaSeasonTemplate* first = FindCurrentSeason(loaded.Cache(), At(1999));
    EXPECT_EQ(first->id, "first");
    // The latest start wins. Late and twin both start at 2000, and the later in the list is taken;
    // off is passed over because it is disabled.
    EXPECT_EQ(FindCurrentSeason(loaded.Cache(), At(3000))->id, "twin");
    // Cycles count from 0: (1199 - 1000) / 100 is cut to 1, and that cycle ends at 1000 + 2 * 100
    // = 1200.
    EXPECT_EQ(GetSeasonCycle(*first, At(1199)), 1);
    EXPECT_EQ(GetSeasonCycleEnd(*first, 1), At(1200));

    // With no cycle length set there is just cycle 0, which has no end.
    const ArenaSeasonTemplate endless;
    EXPECT_EQ(GetSeasonCycle(endless, At(1999)), 0);
    EXPECT_EQ(GetSeasonCycleEnd(endless, 0), DateTime::max());
}

TEST(Arenas, PayForTheTierThatWasReached) {
    ArenaSeasonTemplate season;
    for (const int min : {10, 20}) {
        season.rewardTiers.push_back(
            With<ArenaSeasonRewardTier>([&](auto& tier) { tier.min = min; }));
    }
    EXPECT_EQ(GetRewardTier(season, 9), nullptr);
    EXPECT_EQ(GetRewardTier(season, 19)->min, 10);
    EXPECT_EQ(GetRewardTier(season, 20)->min, 20);
}

TEST(Arenas, GrantAMarginBeforeAPlayerFalls) {
    const auto division = [](const char* id, int minTrophies, int loseRankAtTrophies) {
        return With<TrophyDivision>([&](auto& made) {
            made.id = id;
            made.minTrophies = minTrophies;
            made.loseRankAtTrophies = loseRankAtTrophies;
        });
    };
    GameConfig config;
    // Iron is entered at 100 but lost only below 80. Gold has 0 in that place and so no margin:
    // 199 is enough to fall.
    config.trophyDivisions = {division("wood", 0, 0), division("iron", 100, 80),
                              division("gold", 200, 0)};
    const LoadedConfig loaded(config);
    struct Case {
        const char* from;
        int trophies;
        const char* to;
    };
    for (const auto& [from, trophies, to] :
         {Case{"wood", 100, "iron"}, Case{"wood", 250, "gold"}, Case{"iron", 80, "iron"},
          Case{"iron", 79, "wood"}, Case{"gold", 199, "iron"}, Case{"gold", 200, "gold"}}) {
        EXPECT_EQ(
            GetNextDivision(loaded.Cache(), loaded->GetTrophyDivisionById(from), trophies)->id, to)
            << from << " " << trophies;
    }
    // Without a division to start from, the trophy count alone decides.
    EXPECT_EQ(GetNextDivision(loaded.Cache(), nullptr, 150)->id, "iron");
}

}  // namespace
}  // namespace grindle
