#include "main/services/bramble_comms.h"

#include <gtest/gtest.h>

#include "app/signals/pause_resume_or_restart_signal.h"
#include "foundation/time/server_time.h"
#include "main/flow/scene_names.h"
#include "main/support/online_game.h"
#include "main/program/match_setup.h"
#include "match/level_loader.h"
#include "net/backend/game/game_service.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

class BrambleCommsTest : public testing::Test {
  protected:
    BrambleCommsTest() {
        game.Get<ErrorHandling>().ShowIncident = [this](const ErrorIncident& incident) {
            told += std::to_string(incident.ErrorCode) + (incident.IsCritical ? "! " : " ");
        };
    }
    // Makes a call that the service answers like that.
    void Ask(const std::string& trouble) {
        services.switches.Set("gameservice=" + trouble);
        const auto command = std::make_shared<SyncCommand>();
        game.Get<GameService>().Execute(command);
        EXPECT_TRUE(game.RunUntil([&] { return command->Finished(); })) << trouble;
    }

    CapturedLog log;
    TestServices services;
    OnlineGame game{services, {}, {.account = "tester"}};
    std::string told;
};

TEST_F(BrambleCommsTest, TellsThePlayerWhatTheGatewaySays) {
    game.Get<BrambleComms>().Connect();
    const std::pair<const char*, const char*> cases[] = {
        {"", "6 "},  // nobody has logged in
        {"status:4", "28 "}, {"status:5", "27 "}, {"status:1", ""},
        {"status:2", ""},    {"status:10", ""},   {"status:12", ""},  // only whoever needs it
    };
    for (const auto& [trouble, incidents] : cases) {
        Ask(trouble);
        EXPECT_EQ(std::exchange(told, {}), incidents) << trouble;
    }
    game.Get<BrambleComms>().Stop();
    game.Frame();
    EXPECT_EQ(told, "");
}

// The login's answer may have waited while the window was hidden.
TEST_F(BrambleCommsTest, TakesTheTimeOnceFromAnAnswerThatIsFresh) {
    constexpr int64_t kHour = 3'600'000;
    auto& time = game.Get<ServerTime>();
    const int64_t now = time.GetCurrentTimeLongMs();
    const struct {
        bool hasWaited;
        int64_t told;
        int64_t taken;
    } answers[] = {{true, now - kHour, now},
                   {false, now + kHour, now + kHour},
                   {false, now + 5 * kHour, now + kHour}};
    for (const auto& [hasWaited, told, taken] : answers) {
        NetworkResponse response{.hasWaited = hasWaited};
        response.header.Make().status = GatewayStatus::GW_OK;
        response.header->timestamp = told;
        auto& handler = game.Get<BrambleComms>().Services().Handler();
        EXPECT_TRUE(handler.ReceiveServerClientHeader("userservice", response));
        EXPECT_NEAR(time.GetCurrentTimeLongMs(), taken, kHour / 2);
    }
    time.SetCurrentTime(now);
}

TEST_F(BrambleCommsTest, ASilentServiceHoldsUpNobodyWhoMinimisesTheWindow) {
    game.Get<BrambleComms>().Connect();
    services.switches.Set("gameservice=silent");
    // A pause holds up the game for a second, where the answer would be waited for six. A busy
    // machine has three tries.
    constexpr std::chrono::milliseconds kMost(1500);
    auto shortest = SteadyTime::duration::max();
    for (int i = 0; i < 3 && shortest >= kMost; ++i) {
        game.Get<GameService>().Execute(std::make_shared<SyncCommand>());
        std::string written;
        EXPECT_TRUE(game.RunUntil(
            [&] { return (written += log.Take()).find(">>> Send") != written.npos; }));
        const SteadyTime start = SteadyTime::clock::now();
        auto& signal = game.Get<PauseResumeOrRestartSignal>();
        signal.Dispatch(PauseResumeOrRestart::Paused);
        shortest = std::min(shortest, SteadyTime::clock::now() - start);
        signal.Dispatch(PauseResumeOrRestart::Resumed);
    }
    EXPECT_LT(shortest, kMost);
}

// The player hears of a lost gateway after his match, and only when it is still gone by then.
TEST_F(BrambleCommsTest, AMatchOutlastsALostGateway) {
    game.speed = 20;
    auto& comms = game.Get<BrambleComms>();
    for (const bool comesBack : {false, true}) {
        const auto setup = MakeSetup("scrapyard", 5);
        game.Matchmaking().CreateRoom({.setup = setup, .offlineMode = true});
        game.Matchmaking().FrameSync()->InitSync([](auto&&...) {});
        auto& levels = game.scopes.App()->Get<LevelLoader>();
        levels.Load(levels.Prepare(setup));
        game.Frame();

        services.switches.Set("connect=hang-up");
        services.Work();  // tells the door, which stands in a thread of its own
        comms.Connect();
        int losses = 0;
        EXPECT_TRUE(game.RunUntil([&] {
            losses += log.Take().find("Disconnected:") != std::string::npos;
            return losses > 5;
        }));
        if (comesBack) services.switches.Set("connect");
        const auto isBack = [&] { return comms.Network().State() == NetworkState::Connected; };
        EXPECT_EQ(game.RunUntil(isBack, comesBack ? 30 : 0.1), comesBack);
        EXPECT_EQ(told, "");
        game.engine.scenes.Load(kBlankScene);
        game.RunUntil([&] { return !told.empty(); }, comesBack ? 0.5 : 30);
        EXPECT_EQ(std::exchange(told, {}), comesBack ? "" : "14 ");
    }
}

}  // namespace
}  // namespace grindle
