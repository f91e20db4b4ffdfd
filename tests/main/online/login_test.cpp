// What stands between a player and his game, and how he gets past it.
#include <gtest/gtest.h>

#include "gameui/dialogs/error_dialog.h"
#include "main/support/online_game.h"
#include "meta/economy/player_monies.h"
#include "net/match/photon/photon_multiplayer_matchmaking.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

struct OnlineLogin : testing::Test {
    const CapturedLog log;
    TestServices services;
    const TemporaryFolder folder;
};

TEST_F(OnlineLogin, AForgottenDeviceBeginsAnewWithAllThatIsOnIt) {
    {
        OnlineGame game(services, folder.Path());
        ASSERT_TRUE(game.ReachMenu());
        game.Profile().Monies.Set(1u, 777);
        game.Get<UserProfile>().Save();
    }
    services.accounts = {};
    services.accounts.Create();  // somebody else has come meanwhile
    std::string account;
    {
        OnlineGame game(services, folder.Path());
        const std::string old = game.device.Ruvel.Get();
        ASSERT_TRUE(game.RunUntil([&] { return game.Dialog() != nullptr; }));
        const auto isFree = [&] {
            return !game.Ui().Transitions().Transitioning() && !game.Ui().InteractionLocked();
        };
        ASSERT_TRUE(game.RunUntil(isFree));
        game.Run(1);  // it comes in
        ASSERT_TRUE(game.Dialog()->buttons[1]->Object().Active());
        EXPECT_EQ(game.device.Ruvel.Get(), old);
        game.Press(*game.Dialog()->buttons[1]);
        ASSERT_TRUE(game.ReachMenu());
        EXPECT_EQ(game.Profile().Monies.Get(1u), 777);
        EXPECT_EQ(game.device.RefusedRuvel.Get(), old);
        account = game.Profile().Varnel();
        game.Get<UserProfile>().Save();
    }
    OnlineGame game(services, folder.Path());
    ASSERT_TRUE(game.ReachMenu());
    EXPECT_EQ(game.Profile().Varnel(), account) << "one new account, and no second one";
}

TEST_F(OnlineLogin, DataForOtherVersionsAsksForAnUpdate) {
    OnlineGame game(services);
    GameConfig data = game.config.Game.Data();
    auto& versions = data.Settings->versioning;
    versions.resize(1);
    versions[0].Make().minVersion = "99";
    versions[0]->rejectUrl = "https://grindle.example/update";
    game.config.Game.Set(data.ToBytes());
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<ErrorDialog>() != nullptr; }));
    EXPECT_EQ(game.Find<ErrorDialog>()->messageTxt->Text(), "Please update the game.");
}

// The game asks for matches once it knows who plays: the account says which service finds them.
TEST_F(OnlineLogin, TheAccountSaysWhichServiceFindsItsMatches) {
    OnlineGame game(services);
    GameConfig data = game.config.Game.Data();
    data.multiplayerConfig->multiplayerAbTestingModes = {MultiplayerMode::PhotonUdp};
    game.config.Game.Set(data.ToBytes());
    ASSERT_TRUE(game.ReachMenu());
    EXPECT_TRUE(dynamic_cast<PhotonMultiplayerMatchmaking*>(&game.Matchmaking()));
}

}  // namespace
}  // namespace grindle
