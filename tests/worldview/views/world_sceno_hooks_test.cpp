/*
 * Checks what the hooks tell the views about one client's world: the colour of a team, the wait
 * for the next match and the nearest friend. Start builds a match of four and binds the first
 * client's world, so a test sets up its config before that call and asks the hooks afterwards.
 */
#include "worldview/views/world_sceno_hooks.h"
#include "config/ui/match.h"

#include <gtest/gtest.h>

#include "config/gameplay/gameplay_settings.h"
#include "engine/container/container.h"
#include "simulation/entities/entity.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

class HooksTest : public testing::Test {
  protected:
    WorldScenoHooks& Start() {
        content.Rules().maxPlayers = 4;
        match = std::make_unique<TestMatch>(content, 4);
        match->Start();
        scope->Install([&] {
            scope->BindInstance((*match)[0].world);
            scope->BindSingle<WorldScenoHooks>();
        });
        return scope->Get<WorldScenoHooks>();
    }
    TestContent content;
    std::unique_ptr<TestMatch> match;
    std::shared_ptr<Container> scope = std::make_shared<Container>();
};

TEST_F(HooksTest, TheOwnTeamIsBlueWhateverItsNumber) {
    auto& colours = content.config.uiInGame.Make().general.Make().teamColors;
    colours = {"000001", "000002", "000003", "000004"};
    const WorldScenoHooks& hooks = Start();
    // The blue part of 00000n is n of 255, so this returns which of the four colours was chosen,
    // counted from 1.
    const auto seen = [&](int team, int myTeam) {
        return std::lround(hooks.GetTeamColor(team, myTeam).b * 255);
    };
    // The first colour is for no team and the second for the own one. The other side gets the
    // third when seen from team 1 and the fourth from team 2.
    EXPECT_EQ(seen(0, 1), 1);
    EXPECT_EQ(seen(2, 2), 2);
    EXPECT_EQ(seen(1, 0), 2) << "who only watches is with team 1";
    EXPECT_EQ(seen(2, 1), 3);
    EXPECT_EQ(seen(1, 2), 4);
}

TEST_F(HooksTest, TheNextMatchWaitsForFiveSecondsAtLeast) {
    content.config.GameplaySettings->nextMatchWaitTimeSecs = 20;
    WorldScenoHooks& hooks = Start();
    const auto wait = [&] {
        return hooks.GetSecondsToWaitTillNextRoundConsideringServerTime().FloatValue();
    };
    const float played = (*match)[0].world.Time().FloatValue();
    EXPECT_NEAR(wait(), 20, 0.01);
    hooks.ServerStartTimeOffset = FixedNumber::FromInt(8);
    // The server is ahead by 8 less the time played, and 20 minus that is 12 plus the time played.
    EXPECT_NEAR(wait(), 12 + played, 0.01) << "he was away, and sees the past now";
    hooks.ServerStartTimeOffset = FixedNumber::FromInt(60);
    // An offset of 60 would make the wait negative, so the lower limit of 5 applies.
    EXPECT_EQ(wait(), 5);
}

TEST_F(HooksTest, TheNearestTeamMateIsOnTheOwnSide) {
    const WorldScenoHooks& hooks = Start();
    const Entity* hero = hooks.UserEntity();
    ASSERT_TRUE(hero);
    const Entity* mate = hooks.FindClosestFriendlyHero();
    ASSERT_TRUE(mate);
    EXPECT_NE(mate, hero);
    EXPECT_EQ(mate->Team(), hero->Team());
}

}  // namespace
}  // namespace grindle
