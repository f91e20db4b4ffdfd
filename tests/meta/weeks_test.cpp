// One account lives through made-up matches with the game's own data, until it has everything. It
// fails where somebody would get no further, and prints how far he is after how many matches.
#include <gtest/gtest.h>

#include <iostream>

#include "meta/arenas/next_win.h"
#include "meta/support/regular_player.h"

namespace grindle {
namespace {

// Whenever it begins, all maps come, and after each match there is something to win that he does
// not have.
TEST(Weeks, BeginWithAnEveningThatHasItAll) {
    constexpr int kMatches = 12;
    for (int evening = 0; evening < 30; ++evening) {
        RegularPlayer player;
        player.session.Pass(std::chrono::minutes(37 * evening));
        for (int match = 0; match < kMatches; ++match) {
            player.PlayMatch();
            const int trophies = player.profile().Monies.Trophies();
            const NextWin next = FindNextWin(player.profile(), trophies);
            ASSERT_TRUE(next.Hero) << trophies;
            EXPECT_FALSE(player.profile().CharacterCards.FindACardForEntity(*next.Hero));
            EXPECT_EQ(next.TrophiesLeft > 0, !player.profile().Arenas.HasReached(next.Division));
            player.Spend();
        }
        EXPECT_EQ(player.maps.size(), 5u) << evening;
        EXPECT_GE(player.boxes, 2) << evening;
        EXPECT_GE(player.upgrades, 2) << evening;
    }
}

TEST(Weeks, LeadToTheTopOfEverything) {
    constexpr int kLongestStandstill = 60;  // days
    RegularPlayer player;
    int last = 0;
    int lastDay = 0;
    for (int day = 1; !player.HasEverything(); ++day) {
        player.PlayDay();
        const int progress = player.Progress();
        if (progress != last) lastDay = day;
        last = progress;
        if (day == 1 || day == 7 || day % 28 == 0) std::cout << player.Describe() << std::endl;
        ASSERT_LT(day - lastDay, kLongestStandstill) << "no way on: " << player.Describe();
    }
    std::cout << player.Describe() << std::endl;
}

TEST(Weeks, AFavouriteHeroSeldomWaitsForHisWeapons) {
    RegularPlayer player;
    player.hasFavourite = true;
    for (int day = 0; day < 28; ++day) player.PlayDay();
    std::cout << player.matchesAtCap << " at his cap, " << player.Describe() << std::endl;
    EXPECT_LT(player.matchesAtCap, player.matches / 20);
}

}  // namespace
}  // namespace grindle
