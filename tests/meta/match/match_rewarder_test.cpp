/*
 * Pays out finished matches with MatchRewarder and checks balances, the order of the steps and
 * what the menu tells afterwards. The fixture adds a level, an arena and the bonuses to the
 * content, starts the session, and then fills a match report that is a 5 to 3 win for the player's
 * team. Each test changes what matters to it and calls Pay, which works on the same profile each
 * time, so a second call shows what is paid just once.
 */
#include "meta/match/match_rewarder.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/meta/gacha.h"
#include "config/meta/shop.h"
#include "config/root/settings.h"

#include <gtest/gtest.h>

#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/match/player_active_match.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_profile_stats.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

struct MatchPayTest : testing::Test {
    MatchPayTest() {
        GameConfig& content = session.content;
        content.metaConfig->guildieMatchBonusCurrency_id = 1;
        // The bonus grows with the number of guild members in the team: a player without a mate
        // gets 0, and two members together get a quarter more.
        content.metaConfig->guildieMatchBonusMultipliers = {0, 0.25f};
        content.metaConfig->firstWinBonus = TesselJson::Deserialize<FirstWinBonusConfig>(
            R"({"resetHours": 20, "gachaBox_id": "daily"})");
        Add(content.gachaBoxes,
            R"({"id": "daily", "reward": {"monies": [{"currency_id": 5, "amount": 1}]}})");
        Add(content.levelRules, R"({"id": "rules", "numTeams": 2})");
        Add(content.levelSettings, R"({"id": "settings", "awardTrophies": true})");
        Add(content.levelXpCals, R"({"id": "scoring", "topPlayerRows": [{"name": "Kills"}]})");
        Add(content.levels,
            R"({"id": "level", "ruleset_id": "rules", "levelSettings_id": "settings",
            "scoring_id": "scoring",
            "oneTimeRewards": [{"monies": [{"currency_id": 2, "amount": 3}]}],
            "winningRewards": {"monies": [{"currency_id": 1, "amount": 60}]}})");
        Add(content.arenas, R"({"id": "arena", "levels_id": ["level"],
            "winningReward": {"monies": [{"currency_id": 1, "amount": 40}]},
            "losingReward": {"monies": [{"currency_id": 1, "amount": 10}]}})");
        // The content has to be complete here, since the level and the arena of the match are then
        // taken from the profile's own config.
        session.Start();
        const GameConfig& config = session.Profile().Config();
        match.Setup.SetLevel(config.GetLevelById("level"));
        match.Setup.SetArena(config.GetArenaById("arena"));
        match.Result.scoresByTeam = {5, 3};
        // Teams count from 1 here, while the lists of scores and teams count from 0. The player is
        // in team 1, so the 5 is his score.
        for (const int team : {1, 2}) {
            WorldResultTeam record;
            record.team = team;
            WorldPlayerTO player;
            player.varnel = team == 1 ? session.Profile().Varnel() : "other";
            record.players.emplace_back(std::move(player));
            match.Result.teams.emplace_back(std::move(record));
        }
        match.Team = 1;
        match.CaughtUpToLive = match.AwardsHeroXp = true;
        match.MatchSeconds = 100;
        match.Stats.Set(PlayerStatKey::SecondsPlayed, FixedNumber::FromInt(90));
        match.XpByHero = {{&session.Hero(1), 20}};
    }
    template <class T>
    static void Add(List<Box<T>>& table, std::string_view json) {
        // The JSON becomes a boxed record, which the table then owns.
        table.emplace_back(TesselJson::Deserialize<T>(json));
    }
    MatchEarnings Pay() { return MatchRewarder(session.Profile(), match).Pay(); }
    int Balance(uint32_t currency) { return session.Profile().Monies.Get(currency); }

    TestSession session;
    MatchReport match;
};

TEST_F(MatchPayTest, AWinPaysInOrderAndGuildMatesAddToIt) {
    match.GuildMembers = match.PlayersPerTeam = 2;
    const MatchEarnings earned = Pay();
    // The level pays 60 and the arena 40. The guild bonus is a quarter of these 100, and the 100
    // in front is the balance at the start.
    EXPECT_EQ(Balance(1), 100 + 60 + 40 + 25);
    EXPECT_EQ(earned.Currency, 125);
    EXPECT_EQ(earned.Trophies, 16);
    EXPECT_EQ(Balance(3), 16);
    EXPECT_EQ(session.Profile().Heroes.GetCumulativeHeroXP(&session.Hero(1)), 20);
    std::vector<std::string> categories;
    // Raw steps are read, because collated ones would hide how many there are under each heading.
    for (const auto& step : earned.Rewards->RawSteps()) categories.push_back(step->CategoryName);
    const std::vector<std::string> expected{"",
                                            "Daily rewards",
                                            "Match rewards",
                                            "Match rewards",
                                            "Match rewards",
                                            "Guild bonus +25%",
                                            "Guild bonus +25%",
                                            ""};
    EXPECT_EQ(categories, expected) << "the player's own level comes last";
    // The same win once more: the ordinary pay comes again, but the level's one-time reward and
    // the daily box do not.
    Pay();
    EXPECT_EQ(Balance(2), 20 + 3) << "the level pays for the first time alone";
    EXPECT_EQ(Balance(5), 1) << "so does the first win of a day";
}

// The mate says himself how many trophies he has.
TEST_F(MatchPayTest, AMateWhoClaimsTooMuchSpoilsNothing) {
    // The player has 0 trophies, so 100 is the highest number a mate can have within this limit. A
    // claim of 5000 has to count as no more than that.
    session.content.matchmakingConfig->findMatchEloUpperAdd = 100;
    session.Start();
    WorldPlayerTO& mate = match.Result.teams[0]->players.emplace_back().Make();
    mate.varnel = "mate";
    mate.trophies = 100;
    const int earned = Pay().Trophies;
    // The first payment has changed the player's trophies. The second has to begin from the same
    // number, or the two results could not be compared.
    session.Profile().Monies.SetTrophies(0);
    mate.trophies = 5000;
    EXPECT_EQ(Pay().Trophies, earned);
}

TEST_F(MatchPayTest, ADrawCountsAsALoss) {
    match.Result.scoresByTeam = {4, 4};
    Pay();
    // The arena's losing reward of 10 is paid, without the level's 60 for a win, and the first win
    // of the day is still to come.
    EXPECT_EQ(Balance(1), 110);
    EXPECT_EQ(Balance(5), 0);
}

TEST_F(MatchPayTest, WhoDidNotTakePartGetsNothing) {
    const auto paysNothing = [&](const char* who) {
        EXPECT_EQ(Pay().Rewards, nullptr) << who;
        EXPECT_EQ(Balance(1), 100) << who;
    };
    // Team 0 stands for somebody who belongs to neither side.
    match.Team = 0;
    paysNothing("watched");
    match.Team = 1;
    match.CaughtUpToLive = false;
    paysNothing("still catches up");
    session.ui.OpenMenu();
    // Neither the spectator nor the one who was catching up is told anything.
    EXPECT_EQ(session.ui.TakeList(), std::vector<std::string>{});
    match.CaughtUpToLive = true;
    // 9 seconds of play are too few to be paid, against the 90 of the fixture. This player did
    // take part, so he gets an explanation.
    match.Stats.Set(PlayerStatKey::SecondsPlayed, FixedNumber::FromInt(9));
    paysNothing("too short");
    session.ui.OpenMenu();
    EXPECT_EQ(session.ui.TakeList().size(), 1) << "he reads why";
}

TEST_F(MatchPayTest, WhoComesBackWhenAllIsOverLosesHisTrophiesLikeTheOthers) {
    session.Profile().Monies.SetTrophies(90);
    const MatchJoinInfoTO wayBack;
    // The join info marks the match as one he has come back to, which tells this case from the
    // unpaid one above who was still catching up.
    session.Profile().TellMatchStarted(match.Setup, &wayBack);
    match.CaughtUpToLive = false;
    match.Result.scoresByTeam = {3, 5};
    EXPECT_EQ(Pay().Rewards, nullptr);
    // The lost match costs 16 of his 90 trophies, although there are no rewards to show. Otherwise
    // leaving a lost match and returning late would save them.
    EXPECT_EQ(Balance(3), 74);
    EXPECT_EQ(Balance(1), 100) << "nothing else";
    // The match is over, so the way back into it has to be gone.
    EXPECT_FALSE(session.Profile().ActiveMatch.MatchJoinInfo());
    session.ui.OpenMenu();
    const std::vector<std::string> told = session.ui.TakeList();
    ASSERT_EQ(told.size(), 2) << "he reads why there is nothing else";
    // The trophies come last, after the reason why nothing else was paid.
    EXPECT_EQ(told.back(), "90 to 74 trophies");
}

}  // namespace
}  // namespace grindle
