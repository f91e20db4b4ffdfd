/*
 * Checks small rules about extra rewards: time played, guild, trophies, the first win, boosters
 * and video ads. The current time is passed in as an argument, so the limits can be tested to the
 * millisecond on both sides.
 */
#include "config/rules/bonuses.h"

#include <gtest/gtest.h>

#include "support/loaded_config.h"
#include "support/record.h"

namespace grindle {
namespace {

TEST(Bonuses, NeedSomeTimeInTheMatch) {
    const MetaConfig config;  // 10 seconds and a fifth of the match
    // Both limits must be met: 19 of 100 is less than a fifth, and 9 of 10 is less than 10
    // seconds.
    EXPECT_TRUE(EarnsMatchRewards(config, 20, 100));
    EXPECT_FALSE(EarnsMatchRewards(config, 19, 100));
    EXPECT_FALSE(EarnsMatchRewards(config, 9, 10));
}

TEST(Bonuses, GrowWithTheGuild) {
    MetaConfig config;
    EXPECT_EQ(GetGuildieMatchBonus(config, 2), 0);
    // Entry n - 1 is for n guild members. One alone gets 0 and not the 9, and 5 members get the
    // last entry.
    config.guildieMatchBonusMultipliers = {9, 0.5f, 1};
    EXPECT_EQ(GetGuildieMatchBonus(config, 1), 0);
    EXPECT_EQ(GetGuildieMatchBonus(config, 2), 0.5f);
    EXPECT_EQ(GetGuildieMatchBonus(config, 5), 1);
}

TEST(Bonuses, ScaleTrophiesByTheDivision) {
    const auto division =
        With<TrophyDivision>([](auto& made) { made.winnersTrophyMultiplier = 1.5f; });
    // The product is cut, not rounded. The multiplier needs a known win, so without a result 7
    // stays 7.
    EXPECT_EQ(GetTrophiesForRatingChange(division, 7, true), 10);  // 10.5
    EXPECT_EQ(GetTrophiesForRatingChange(division, 7, std::nullopt), 7);
    EXPECT_EQ(GetTrophiesForRatingChange(division, -7, false), -7);
    const auto generous = With<TrophyDivision>([](auto& made) { made.winnersMinTrophyAward = 10; });
    // The minimum, unlike the multiplier, applies even without a result. It raises 1 to 10, leaves
    // 12 alone and does not touch a loss.
    EXPECT_EQ(GetTrophiesForRatingChange(generous, 1, std::nullopt), 10);
    EXPECT_EQ(GetTrophiesForRatingChange(generous, 12, true), 12);
    EXPECT_EQ(GetTrophiesForRatingChange(generous, -1, false), -1);
}

TEST(Bonuses, ComeOnceADay) {
    const auto config = With<FirstWinBonusConfig>([](auto& bonus) { bonus.resetHours = 24; });
    constexpr int64_t kLast = 1700000000000, kDay = 86400000;
    // Exactly 24 hours are not enough, but one millisecond more is.
    EXPECT_FALSE(IsFirstWinBonusDue(config, kLast, kLast + kDay));
    EXPECT_TRUE(IsFirstWinBonusDue(config, kLast, kLast + kDay + 1));
    EXPECT_TRUE(IsFirstWinBonusDue(config, 0, kLast));
}

TEST(Bonuses, OfBoostersNeedPlaces) {
    Settings settings;
    for (const auto& [most, places] : {std::pair{-1.0f, 0}, {0.0f, 0}, {2.0f, 2}, {2.5f, 3}}) {
        settings.maxActiveBoosters = most;
        EXPECT_EQ(GetBoosterPlaces(settings), places) << most;
    }
}

TEST(Bonuses, OfBoostersEndWithTimeOrMatches) {
    GameConfig config;
    config.boosters = {With<BoosterTemplate>([](auto& booster) {
        booster.id = "b";
        booster.battlesCount = 3;
        booster.lifeTimeMs = 100;
    })};
    LoadedConfig loaded(config);
    BoosterTO booster;
    // The booster holds just the id of its template and needs the root to find it.
    booster.SetRoot(loaded.Root());
    EXPECT_FALSE(IsValid(booster, 1000));
    booster.template_id = "b";
    booster.startedTime = 1000;
    // Valid from the start at 1000 up to, but not including, 1000 + 100.
    for (const auto& [now, valid] :
         {std::pair{999, false}, {1000, true}, {1099, true}, {1100, false}}) {
        EXPECT_EQ(IsValid(booster, now), valid) << now;
    }
    // All three matches are used up, which ends the booster although time is left.
    booster.battlesCount = 3;
    EXPECT_FALSE(IsValid(booster, 1000));
}

TEST(Bonuses, OfVideosAreLimitedForATime) {
    const auto at = [](int msecs) { return DateTime(std::chrono::milliseconds(msecs)); };
    VideoAdsSettings settings;
    settings.restrictionAmount = 2;
    EXPECT_TRUE(IsUnrestricted(settings));
    // The amount alone restricts nothing until a duration is set too.
    settings.restrictionDurationMsecs = 100;
    EXPECT_FALSE(IsUnrestricted(settings));
    PlayerVideoAdsTO player;
    EXPECT_EQ(GetViewsLeft(settings, player, at(1000)), 2);
    CountVideoAdWatched(settings, player, at(1000));
    CountVideoAdWatched(settings, player, at(1099));
    EXPECT_EQ(GetViewsLeft(settings, player, at(1099)), 0);
    // The period starts with the first view and ends as a whole 100 ms later, so even the view at
    // 1099 no longer counts.
    EXPECT_EQ(GetViewsLeft(settings, player, at(1100)), 2);
    CountVideoAdWatched(settings, player, at(1100));
    EXPECT_EQ(GetViewsLeft(settings, player, at(1199)), 1);
}

}  // namespace
}  // namespace grindle
