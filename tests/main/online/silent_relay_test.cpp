// A relay that keeps the connection and sends nothing any more. The match may go on without the
// player, so he need not wait for it.
#include <gtest/gtest.h>

#include "gameui/transitions/give_up_button.h"
#include "main/support/online_game.h"
#include "match/hud/latency/world_latency_indicator.h"
#include "meta/match/player_active_match.h"
#include "simulation/core/world.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

struct SilentRelay : testing::Test {
    static constexpr double kSpeed = 10;
    SilentRelay() { game.speed = kSpeed; }

    // The HUD is there once the hero has been chosen.
    bool ReachFight() {
        if (!game.ReachMenu()) return false;
        game.Search();
        return game.RunUntil([&] {
            return game.Find<WorldLatencyIndicator>() &&
                   game.Find<LevelScene>()->World().Frame() > 350;
        });
    }
    bool IsOffered() {
        const auto* cover = game.Find<GiveUpButton>();
        return cover && cover->button->Object().Active();
    }
    void ExpectWayOut() {
        ASSERT_TRUE(game.RunUntil([&] { return IsOffered(); }, 5));
        game.Press(*game.Find<GiveUpButton>()->button);
        EXPECT_TRUE(game.RunUntil([&] { return game.Find<MainMenu>() != nullptr; }, 5));
        EXPECT_TRUE(game.Profile().ActiveMatch.IsKept()) << "he can come back";
    }

    const CapturedLog log;
    TestServices services{0, kSpeed};
    OnlineGame game{services};
};

TEST_F(SilentRelay, InAFightCanBeLeft) {
    ASSERT_TRUE(ReachFight());
    services.matches.isDeaf = true;
    ExpectWayOut();
}

// The button is not under the finger of somebody who has just come back.
TEST_F(SilentRelay, ForWhomWasAwayCanBeLeftOnceHeHasWaited) {
    ASSERT_TRUE(ReachFight());
    game.engine.input.incoming.push_back({.kind = WindowEvent::Kind::Paused});
    game.Run(0.5);
    services.matches.isDeaf = true;
    game.engine.input.incoming.push_back({.kind = WindowEvent::Kind::Resumed});
    game.Frame();
    EXPECT_FALSE(IsOffered());
    ExpectWayOut();
}

}  // namespace
}  // namespace grindle
