#include "match/runtime/match_reporter.h"

#include <gtest/gtest.h>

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
    const EntityTemplate* hero = &match[0].Hero().Template;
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

}  // namespace
}  // namespace grindle
