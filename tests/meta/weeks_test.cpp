// One account lives through made-up matches with the game's own data, until it has everything. It
// fails where somebody would get no further, and prints how far he is after how many matches.
#include <gtest/gtest.h>

#include <iostream>

#include "config/meta/tournaments.h"
#include "config/root/settings.h"
#include "config/rules/levels.h"
#include "meta/arenas/next_win.h"
#include "meta/support/regular_player.h"

namespace grindle {
namespace {

// Evenings may begin at any time: all maps come, and after each match there is something to win
// that the player does not have.
TEST(Weeks, BeginWithAnEveningThatHasItAll) {
    constexpr int kMatches = 12;
    for (int evening = 0; evening < 30; ++evening) {
        RegularPlayer player;
        player.session.Pass(std::chrono::minutes(37 * evening));
        for (int match = 0; match < kMatches; ++match) {
            player.PlayMatch();
            if (match == 0) {
                EXPECT_FALSE(player.maps.contains("ring")) << "one of six wins there";
            }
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

// --- Two years

void PlayOn(PlayerKnockOutTournament& ladder, RegularPlayer& player) {
    MatchReport report;
    report.Setup.tournament_id = ladder.Id();
    player.profile().TellMatchStarted(report.Setup, nullptr);
    const bool won = player.session.chance.Range(0, 2) == 1;
    report.Result.scoresByTeam = {won, !won};
    report.Result.teams.emplace_back(player.MakeTeam(1));
    report.Team = 1;
    RewardingGroup rewards(player.profile());
    player.profile().Tournaments.MatchFinished(report, rewards);
}

// One evening on the ladder: he enters, plays, buys lives and goes on to the next one wherever he
// is offered to.
void Climb(RegularPlayer& player) {
    PlayerProfile& profile = player.profile();
    for (int match = 0; match < 3; ++match) {
        PlayerKnockOutTournament& ladder = player.Ladder();
        while (ladder.ClaimNextClaimableReward()) {
        }
        TryPurchase(profile, ladder.EnrollInTournament());
        const bool hasPrizes = !ladder.GetRewardsAhead().empty();
        ASSERT_TRUE(hasPrizes || !ladder.CanPlay()) << "a match for nothing";
        ASSERT_TRUE(hasPrizes || !ladder.BuyLife().CanBeHad()) << "a life for nothing";
        if (!ladder.CanPlay()) {
            if (hasPrizes) TryPurchase(profile, ladder.BuyLife());
            if (!ladder.CanPlay() && TryPurchase(profile, ladder.PrestigeTournament())) {
                ASSERT_FALSE(ladder.GetRewardsAhead().empty()) << "a ladder for nothing";
            }
        }
        if (!ladder.CanPlay()) return;
        PlayOn(ladder, player);
    }
}

void ExpectOnlyUsefulCardsForSale(PlayerProfile& profile) {
    for (const auto& item : profile.Config().shopItems) {
        const auto* place = As<CardRotationShopItemTemplate>(item.Get());
        if (!place) continue;
        const auto& offer = profile.ShopCardRotations.FindRotationTo(*place);
        if (!profile.ShopCardRotations.BuyCard(offer).CanBeHad()) continue;
        const int level = profile.CharacterCards.FindLevel(offer.card());
        EXPECT_TRUE(level == 0 || GetNextCardLevel(offer.card()->leveling(), level))
            << offer.card()->idLabel;
    }
}

// Whoever stands higher before the end of a season does so afterwards, or equally high.
void ExpectAFairEndOfTheSeason(PlayerProfile& profile) {
    int before = 0;
    for (int trophies = 0; trophies < 5000; ++trophies) {
        const int left = profile.ArenaSeasons.SquishUsingSeason(trophies, 1);
        ASSERT_GE(left, before) << trophies;
        before = left;
    }
}

// Each release lets the maps be counted anew, and adds a season and a ladder.
void Release(RegularPlayer& player, int number) {
    GameConfig& data = player.session.content;
    const int64_t now = player.profile().NowMs();
    data.metaConfig->arenaRotationsStartTimeMsecs = now;
    ArenaSeasonTemplate season = *data.arenaSeasons.back();
    season.id = "season-" + std::to_string(number);
    season.startTimeMsecs = now;
    data.arenaSeasons.emplace_back(std::move(season));
    auto& ladders = dynamic_cast<KnockoutTournamentTemplate&>(*data.tournaments[0]).sequence;
    ladders.push_back(ladders.back());
    player.Start();
}

TEST(Weeks, ForTwoYearsNothingIsOfferedThatCannotBeWon) {
    constexpr int kDays = 2 * 365, kDaysToNextRelease = 91;
    RegularPlayer player;
    int tops = 0;
    for (int day = 1; day <= kDays && !testing::Test::HasFailure(); ++day) {
        SCOPED_TRACE("day " + std::to_string(day));
        player.PlayDay();
        Climb(player);
        ExpectOnlyUsefulCardsForSale(player.profile());
        player.profile().ArenaSeasons.UpdateSeason();
        const auto season = player.profile().ArenaSeasons.GetTimeRemainingToSeasonEnd();
        EXPECT_TRUE(season && season->count() > 0) << "a season runs";
        tops += player.Ladder().HasFinishedCurrentSequence();
        if (day % kDaysToNextRelease != 0) continue;
        ExpectAFairEndOfTheSeason(player.profile());
        Release(player, day);
    }
    EXPECT_GT(tops, 0);
    std::cout << player.Describe() << ", ladder " << player.Ladder().GetPrestigeInTournament()
              << " of " << player.Ladder().GetNumberOfSequences() << std::endl;
}

// --- Two years of ten matches a day, without a release and without a Gem

bool PayInCogs(PlayerProfile& profile, const Purchase& purchase) {
    return purchase.Price.currency_id == 1u && TryPurchase(profile, purchase);
}

// A ladder on which he can play for a prize; null where he could only pay Gems, or wait.
PlayerKnockOutTournament* FindLadder(PlayerProfile& profile) {
    for (const auto& each : profile.Tournaments.GetVisibleTournaments()) {
        auto& ladder = dynamic_cast<PlayerKnockOutTournament&>(*each);
        while (ladder.ClaimNextClaimableReward()) {
        }
        PayInCogs(profile, ladder.EnrollInTournament());
        if (!ladder.CanPlay()) PayInCogs(profile, ladder.BuyLife());
        if (!ladder.CanPlay()) PayInCogs(profile, ladder.PrestigeTournament());
        if (ladder.CanPlay() && !ladder.GetRewardsAhead().empty()) return &ladder;
    }
    return nullptr;
}

bool SellsACard(PlayerProfile& profile) {
    return std::ranges::any_of(profile.Config().shopItems, [&](const auto& item) {
        PlayerShopCardRotations& shop = profile.ShopCardRotations;
        const auto* place = As<CardRotationShopItemTemplate>(item.Get());
        return place && shop.BuyCard(shop.FindRotationTo(*place)).CanBeHad();
    });
}

TEST(Weeks, AlwaysHaveALadderAPrizeAndACardForWhoSpendsNoGems) {
    constexpr int kDays = 2 * 365, kMatches = 5;
    RegularPlayer player;
    player.savings = 150;
    for (int day = 1; day <= kDays; ++day) {
        const std::string when = "on day " + std::to_string(day) + ": " + player.Describe();
        const bool isAllAtBest = player.upgrades == player.MostUpgrades();
        ASSERT_EQ(SellsACard(player.profile()), !isAllAtBest) << "cards in the shop " << when;
        const int boxes = player.boxes;
        for (int match = 0; match < kMatches; ++match) {
            player.PlayMatch();
            player.Spend();
        }
        ASSERT_GT(player.boxes, boxes) << "no box " << when;
        for (int match = 0; match < kMatches; ++match) {
            PlayerKnockOutTournament* ladder = FindLadder(player.profile());
            ASSERT_TRUE(ladder) << "no ladder with a prize that takes Cogs, " << when;
            PlayOn(*ladder, player);
        }
        player.session.Pass(std::chrono::hours(24) -
                            kMatches * std::chrono::seconds(kSecondsOfMatch + 60));
        player.session.log.Take();
        player.session.TakeEvents();
    }
    std::cout << player.Describe() << std::endl;
}

}  // namespace
}  // namespace grindle
