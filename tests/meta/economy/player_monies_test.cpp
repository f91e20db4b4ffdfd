/*
 * Checks how a player's balances are clamped, refused, announced, bought with gems and kept across
 * a reload, and how a match result becomes trophies and trophies decide a division. The fixture
 * starts a session before each test; a test that alters session.content starts it again so that
 * the profile is loaded against the new content. The trophy tests build on the same fixture and
 * start afresh for each match, so that their results do not add up.
 */
#include "meta/economy/player_monies.h"
#include "config/meta/arenas.h"

#include <gtest/gtest.h>

#include <limits>

#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/transfer/match.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/match/world_result.h"
#include "meta/profile/player_profile_stats.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

// Trophies and the level are held like money, so the same Set and Get reach them.
constexpr uint32_t kGold = 1, kGems = 2, kTrophies = 3, kLevel = 4;

struct PlayerMoniesTest : testing::Test {
    PlayerMoniesTest() { session.Start(); }
    TestSession session;
    PlayerMonies& Monies() { return session.Profile().Monies; }
};

TEST_F(PlayerMoniesTest, BalancesStayBetweenNothingAndTheirCeiling) {
    struct Case {
        int before;
        int64_t added;
        int after;
    };
    constexpr int kMost = std::numeric_limits<int>::max();
    // 900 + 2147483647 does not fit an int, so the sum must be clamped to 1000 before it is
    // narrowed. The last case adds the smallest int, which has no positive counterpart in that
    // type, and must still end at 0.
    for (const Case& c : {Case{30, -50, 0}, Case{990, 20, 1000}, Case{10, 5, 15},
                          Case{900, kMost, 1000}, Case{900, -int64_t{kMost} - 1, 0}}) {
        Monies().Set(kGold, c.before);
        Monies().Add(&session.Currency(kGold), c.added);
        EXPECT_EQ(Monies().Get(kGold), c.after) << c.before << " + " << c.added;
    }
    // Gems have no maximum of their own, so the sum has to stop at the largest int instead of
    // wrapping round.
    Monies().Set(kGems, kMost);
    Monies().Add(&session.Currency(kGems), kMost);
    EXPECT_EQ(Monies().Get(kGems), kMost) << "without a ceiling";
}

TEST_F(PlayerMoniesTest, ListenersHearOfRealChangesOnly) {
    struct Screen : Live {
        void On(const CurrencyTemplate& currency, int now, int before) {
            text += currency.name + " " + std::to_string(before) + ">" + std::to_string(now) + " ";
        }
        std::string text;
    } screen;
    Monies().Changed.Add(Bind<&Screen::On>(&screen));
    // Gold starts at 100, so this Set changes nothing and stays silent. Adding -500 is heard as
    // 100>0, the change that really happened, and -1 on an empty balance is silent again.
    Monies().Set(kGold, 100);
    Monies().Add(&session.Currency(kGold), -500);
    Monies().Add(&session.Currency(kGold), -1);
    EXPECT_EQ(screen.text, "Gold 100>0 ");
}

TEST_F(PlayerMoniesTest, WhatNoPlayerCanHoldIsRefused) {
    EXPECT_THROW(Monies().Set(99u, 1), Error);
    Monies().Set(kLevel, 3);
    // A level beyond the highest is refused with an exception, where too much Gold is merely cut
    // to its ceiling. The old value must survive the refusal.
    EXPECT_THROW(Monies().Set(kLevel, 4), Error);
    EXPECT_EQ(Monies().Get(kLevel), 3);
}

TEST_F(PlayerMoniesTest, GemsBuyOnlyWhatFitsBelowTheCeiling) {
    Monies().Set(kGold, 900);
    // 900 + 101 would pass the ceiling of 1000, and the exception has to come before any gems are
    // taken. 100 just fits and costs 11.
    EXPECT_THROW(Monies().ConvertFromPremium(&session.Currency(kGold), 101), Error);
    EXPECT_EQ(Monies().Get(kGems), 20);
    Monies().ConvertFromPremium(&session.Currency(kGold), 100);
    EXPECT_EQ(Monies().Get(kGold), 1000);
    EXPECT_EQ(Monies().Get(kGems), 20 - 11);
    EXPECT_EQ(session.TakeEvents(), std::vector<std::string>{"ig.purchase Gold 100"});
}

TEST_F(PlayerMoniesTest, ACurrencyThatIsGoneWaitsForItsReturnAndALowerCeilingHolds) {
    constexpr uint32_t kTin = 5;
    Monies().Set(kTin, 12);
    Monies().Set(kGold, 800);
    session.User().Save();
    const auto currencies = session.content.currencies;
    // Tin is the last currency in the list, so this makes the player's 12 Tin unknown to the game.
    session.content.currencies.pop_back();
    session.content.currencies[0]->max = 500;
    session.Start();
    EXPECT_EQ(Monies().Get(kGold), 500);
    Monies().Set(kGold, 1);
    // This save happens while Tin is unknown and must still carry the 12 along. Gold, which is
    // known, has to come back as the 1 set here and not as an earlier balance.
    session.User().Save();
    session.content.currencies = currencies;
    session.Start();
    EXPECT_EQ(Monies().Get(kTin), 12);
    EXPECT_EQ(Monies().Get(kGold), 1);
}

// Matches of two teams; the player is in team 1.
struct TrophiesTest : PlayerMoniesTest {
    // The base constructor has started the session before this content exists, which is why Play
    // starts it again.
    TrophiesTest() {
        auto& content = session.content;
        content.levelRules.emplace_back(LevelRuleTemplate())->id = "rules";
        content.levelRules[0]->numTeams = 2;
        content.levelSettings.emplace_back(LevelSettingsTemplate())->id = "settings";
        auto& level = *content.levels.emplace_back(LevelTemplate());
        level.id = "level";
        level.ruleset_id = "rules";
        level.levelSettings_id = "settings";
    }
    // Plays a match; returns the player's trophies afterwards, and the change that he is told.
    std::pair<int, int> Play(int ownScore, int otherScore, int otherTrophies = 500) {
        session.Start();
        PlayerProfile& profile = session.Profile();
        profile.Monies.Set(kTrophies, 500);
        WorldSetupTO setup;
        setup.level_id = "level";
        WorldResultTO result;
        result.scoresByTeam = {ownScore, otherScore};
        for (const int team : {1, 2, 9}) {  // the last one is nonsense
            auto& listed = *result.teams.emplace_back(WorldResultTeam());
            listed.team = team;
            auto& player = *listed.players.emplace_back(WorldPlayerTO());
            player.varnel = team == 1 ? profile.Varnel() : "other";
            player.trophies = team == 1 ? 500 : otherTrophies;
        }
        RewardingGroup rewards(profile);
        const int told =
            profile.Monies.RewardTrophies(WorldResult(setup, result, 1), rewards, nullptr);
        // The balance and the told change are returned separately because a division's least award
        // raises the first without showing in the second.
        return {profile.Monies.Trophies(), told};
    }
};

TEST_F(TrophiesTest, FollowTheStrengthOfTheOthers) {
    using Pair = std::pair<int, int>;
    // The numbers fit an Elo step of 32 with the gap in trophies capped at 400: equals move by 32
    // / 2 = 16, and a win over 5000 gives 32 * 10 / 11, about 29, instead of nearly 32.
    EXPECT_EQ(Play(1, 0), Pair(516, 16));
    EXPECT_EQ(Play(0, 1), Pair(484, -16));
    EXPECT_EQ(Play(1, 1), Pair(500, 0));
    EXPECT_EQ(Play(1, 0, 5000), Pair(529, 29));
    EXPECT_EQ(Play(0, 1, 5000), Pair(497, -3));
    EXPECT_EQ(Play(1, 0, 100), Pair(503, 3));
}

TEST_F(TrophiesTest, DivisionsScaleThemAndGrantALeastAward) {
    using Pair = std::pair<int, int>;
    auto& division = *session.content.trophyDivisions[1];
    division.winnersTrophyMultiplier = 1.5;
    division.losersTrophyMultiplier = 0.5;
    division.winnersMinTrophyAward = 30;
    // 16 * 1.5 = 24 is told, but the least award of 30 is granted, hence 530. Against 5000 the
    // scaled win of 44 is already above 30, so both numbers agree.
    EXPECT_EQ(Play(1, 0), Pair(530, 24));
    EXPECT_EQ(Play(1, 0, 5000), Pair(544, 44));
    EXPECT_EQ(Play(1, 1), Pair(530, 0)) << "draws get the least award, too";
    EXPECT_EQ(Play(0, 1), Pair(492, -8));
}

TEST_F(PlayerMoniesTest, ADivisionIsReachedAtOnceAndLostOnlyBelowItsMargin) {
    PlayerArenas& arenas = session.Profile().Arenas;
    EXPECT_EQ(arenas.TrophiesDivision()->id, "low");
    // The order matters: 80 keeps a division that was reached at 100, but after 79 has lost it, 99
    // is not enough to return.
    for (const auto& [trophies, division] :
         {std::pair(100, "high"), {80, "high"}, {79, "low"}, {99, "low"}, {100, "high"}}) {
        Monies().SetTrophies(trophies);
        EXPECT_EQ(arenas.TrophiesDivision()->id, division) << trophies;
    }
    // The trophies went down and up again in between; the statistic keeps the peak.
    EXPECT_EQ(session.Profile().Stats.Get(PlayerStatKey::HighestTrophies),
              FixedNumber::FromInt(100));
}

}  // namespace
}  // namespace grindle
