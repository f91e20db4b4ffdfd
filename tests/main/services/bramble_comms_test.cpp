#include "main/services/bramble_comms.h"

#include "main/flow/scene_names.h"
#include "main/program/match_setup.h"
#include "main/support/online_program_test.h"
#include "match/level_loader.h"
#include "net/backend/game/game_service.h"

namespace grindle {
namespace {

class BrambleCommsTest : public OnlineProgramTest {
  protected:
    BrambleCommsTest() {
        Get<ErrorHandling>().ShowIncident = [this](const ErrorIncident& incident) {
            told += std::to_string(incident.ErrorCode) + (incident.IsCritical ? "! " : " ");
        };
    }
    // A call that the service answers like that.
    void Ask(const std::string& trouble) {
        services.switches.Set("gameservice=" + trouble);
        const auto command = std::make_shared<SyncCommand>();
        Get<GameService>().Execute(command);
        EXPECT_TRUE(Until([&] { return command->Finished(); })) << trouble;
    }

    std::string told;
};

TEST_F(BrambleCommsTest, TellsThePlayerWhatTheGatewaySays) {
    Get<BrambleComms>().Connect();
    const std::pair<const char*, const char*> cases[] = {
        {"", "6! "},  // nobody has logged in
        {"status:4", "28 "}, {"status:5", "27 "}, {"status:1", ""},
        {"status:2", ""},    {"status:10", ""},   {"status:12", ""},  // only whoever needs it
    };
    for (const auto& [trouble, incidents] : cases) {
        Ask(trouble);
        EXPECT_EQ(std::exchange(told, {}), incidents) << trouble;
    }
    Get<BrambleComms>().Stop();
    Frame();
    EXPECT_EQ(told, "");
}

TEST_F(BrambleCommsTest, ASilentServiceHoldsUpNobodyWhoMinimisesTheWindow) {
    Get<BrambleComms>().Connect();
    services.switches.Set("gameservice=silent");
    Get<GameService>().Execute(std::make_shared<SyncCommand>());
    std::string written;
    EXPECT_TRUE(Until([&] { return (written += log.Take()).find(">>> Send") != written.npos; }));
    const auto start = std::chrono::steady_clock::now();
    program->scopes.App()->Get<PauseResumeOrRestartSignal>().Dispatch(PauseResumeOrRestart::Paused);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(1500));
}

TEST_F(BrambleCommsTest, ALostGatewayWaitsForTheEndOfTheMatch) {
    const auto setup = MakeSetup("scrapyard", 5);
    program->Matchmaking().CreateRoom({.setup = setup, .offlineMode = true});
    program->Matchmaking().FrameSync()->InitSync([](auto&&...) {});
    auto& levels = program->scopes.App()->Get<LevelLoader>();
    levels.Load(levels.Prepare(setup));
    Frame();

    services.switches.Set("connect=hang-up");
    Get<BrambleComms>().Connect();
    std::string written;
    for (int i = 0; i < 2000 && written.find("OnNetworkDisconnected") == written.npos; ++i) {
        Frame(0.05);
        written += log.Take();
    }
    EXPECT_NE(written.find("OnNetworkDisconnected"), std::string::npos);
    EXPECT_EQ(told, "");
    program->engine.scenes.Load(kBlankScene);
    Frame();
    Frame();
    EXPECT_EQ(told, "14 ");
}

}  // namespace
}  // namespace grindle
