/*
 * Lets a player in debug mode search for a match and checks that the world he gets is not marked
 * as one of developers. Then it sets flags of the game, which must make him play alone.
 */
#include <gtest/gtest.h>

#include "app/features/game_features.h"
#include "app/settings/device_settings.h"
#include "main/support/online_game.h"
#include "net/match/matchmaking/match_player.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"

namespace grindle {
namespace {

// A match of developers is refused by the games of players, so nobody is drawn into one.
TEST(Developers, MeetOthersInTheirMatchesOrNobody) {
    TestServices services{0, 20};
    OnlineGame game{services};
    ASSERT_TRUE(game.ReachMenu());
    game.device.DebugMode.Set(true);
    game.Search();
    LevelScene* match = nullptr;
    ASSERT_TRUE(game.RunUntil([&] { return (match = game.Find<LevelScene>()) != nullptr; }));
    EXPECT_FALSE(match->World().Setup.DevMode());

    const auto& player = game.Get<IMatchPlayer>();
    auto& flags = game.scopes.App()->Get<GameFeatures>().Instance;
    EXPECT_FALSE(player.AlwaysAlone());
    flags.Game_SkipStart = true;
    EXPECT_TRUE(player.AlwaysAlone());
    // The first flag is taken back before the second is set, so the last check rests on the number
    // of players alone.
    flags.Game_SkipStart = false;
    flags.Multiplayer_MaxPlayers = 3;
    EXPECT_TRUE(player.AlwaysAlone());
}

}  // namespace
}  // namespace grindle
