/*
 * Plays short matches and checks what a reporter tells of the user's part in them: kills, seconds
 * and experience by hero. The reporter is attached to the user's world before the match starts,
 * follows it, and is asked to finish after the world has ended. The second test gives the user
 * another number halfway, once also with a new client, to see which of his earlier time still
 * counts as his.
 */
#include "match/runtime/match_reporter.h"

#include <gtest/gtest.h>

#include "config/meta/levelling.h"
#include "config/meta/rewards.h"
#include "simulation/entities/entity.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

TEST(MatchReporterTest, TellsWhatTheUserDidAndLeavesTheWorldAlone) {
    TestMatch match;
    GameWorld& world = match[0].world;
    MatchReporter reporter(world);
    match.Start();
    // The template outlives the hero, who dies below, so it can still be compared at the end.
    const EntityTemplate* hero = &match[0].Hero().Template;
    // The user beats player 2 once and is then beaten himself, which makes one killing blow and
    // two lives with the same hero.
    match.Kill(2, 1);
    match.Kill(1, 2);
    match.Run(15 * 20);  // the worlds are compared in each frame
    match.RunWith([](TestClient& client) { client.world.End(); });

    const MatchReport report = reporter.Finish();
    EXPECT_EQ(report.Team, world.Players->UserTeam());
    EXPECT_EQ(report.Result.teams.size(), 2u);
    EXPECT_EQ(report.Stats.Get(PlayerStatKey::KillingBlows), FixedNumber::One);
    EXPECT_GT(report.MatchSeconds, 19);
    ASSERT_EQ(report.XpByHero.size(), 1u) << "both lives count together";
    EXPECT_EQ(report.XpByHero[0].Hero, hero);
}

// The user has come back as somebody new: the relay has not noticed that his first line is gone.
// Who else may have written his account first is not him.
TEST(MatchReporterTest, CountsWhatTheUserDidOnHisFormerLine) {
    struct Case {
        bool wasKilled;  // his program, which then knows only what it has kept
        int formerNumber;
        // What the report should come to: 10 s on the first line and 5 s on the new one make 15.
        // Only 5 are left when a restarted program does not know its former number, which is given
        // as 0.
        float seconds;
    };
    for (const Case& each : {Case{false, 0, 15}, Case{true, 1, 15}, Case{true, 0, 5}}) {
        TestContent content;
        content.Rules().maxPlayers = 6;
        HeroLevelsTemplate levels;
        levels.id = "by time";
        PlayerStatCalc& time = levels.xpCals.emplace_back().Make();
        time.stat = PlayerStatKey::SecondsPlayed;
        // In thousandths, so one point for each second. The experience can then be compared with
        // the same number as the time.
        time.multiplier3dp = 1000;
        content.config.heroLeveling.emplace_back(std::move(levels));
        auto& hero = static_cast<CharacterEntityTemplate&>(content.Entity(TestContent::kHero));
        hero.leveling_id = "by time";
        TestMatch match(content);
        auto reporter = std::make_unique<MatchReporter>(match[0].world);
        match.Start();
        match.Run(15 * 10);
        if (each.wasKilled) {
            // The reporter watches the world of the client that is replaced next, so it has to go
            // first.
            reporter.reset();
            match.clients[0] = std::make_unique<TestClient>(match.config, *match.setupTO, 1);
            reporter = std::make_unique<MatchReporter>(match[0].world, each.formerNumber);
            match[0].world.Players->SetUserNumber(5);
            for (size_t i = 0; i < match.frames.size(); ++i) {
                // Frames count from 1, while the list begins at 0.
                match[0].Apply(static_cast<int>(i) + 1, match.frames[i]);
            }
            // Drops what the client wanted to send while it was only catching up.
            match[0].outbox.clear();
        }
        WorldPlayers& players = *match[0].world.Players;
        players.SetUserNumber(5);
        match[0].world.IO->UserJoinTeam(players.FindActive(1)->PlayerTO(), -1, true);
        match.Run();
        ASSERT_EQ(players.User(), players.FindActive(5));
        match[0].world.IO->UserChooseHero(*players.User()->PlayerTO().characters[0], false);
        match.Run(15 * 5);
        match.RunWith([](TestClient& client) { client.world.End(); });
        const MatchReport report = reporter->Finish();
        ASSERT_EQ(report.XpByHero.size(), 1u);
        // One entry for the hero holds the time of both lines. The tolerance of 1 covers the
        // frames spent on joining and choosing.
        EXPECT_NEAR(report.XpByHero[0].Xp, each.seconds, 1);
        EXPECT_NEAR(report.Stats.Get(PlayerStatKey::SecondsPlayed).FloatValue(), each.seconds, 1);
    }
}

}  // namespace
}  // namespace grindle
