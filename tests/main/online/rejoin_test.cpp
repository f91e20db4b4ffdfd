// Who is thrown out of a match finds back into it, or reads how it has ended.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "config/gameplay/levels.h"
#include "foundation/text/base64.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/game_root_ui.h"
#include "gameui/screens/front_end_post_match_display.h"
#include "main/flow/start_up.h"
#include "main/match/game_program.h"
#include "match/ending/next_match_join_ui.h"
#include "match/ending/next_match_waiting_dialog.h"
#include "match/level_scene.h"
#include "match/runtime/next_match_handler.h"
#include "menus/main/main_menu.h"
#include "meta/economy/player_monies.h"
#include "meta/match/player_active_match.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/user_profile.h"
#include "peers/test_services.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"
#include "uikit/dialogs/qz_ui_dialogs.h"

namespace grindle {
namespace {

// A player with an account, in the time of the wall.
struct Client {
    Client(TestServices& services, const std::filesystem::path& folder)
        : services(services), program({.signsIn = true}, ServicesAt(std::nullopt), folder) {
        program.scopes.App()->Get<StartUp>().ForceRestart();
    }
    void Frame() {
        const auto now = std::chrono::steady_clock::now();
        services.Work();
        program.engine.RunFrame(std::chrono::duration<double>(now - last).count() * pace);
        last = now;
    }
    template <class Condition>
    bool Until(const Condition& condition, double seconds = 30) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        while (!condition() && std::chrono::steady_clock::now() < end) Frame();
        return condition();
    }
    template <class T>
    T* Find() {
        return program.engine.scenes.FindFirst<T>();
    }
    PlayerProfile& Profile() { return program.scopes.Session()->Get<UserProfile>().Profile; }
    std::string Reads() {
        QZBaseDialog* dialog = program.scopes.App()->Get<GameRootUI>().Dialogs().CurrentDialog();
        auto* text = dialog ? dialog->Object().Get<BasicDialog>() : nullptr;
        return text ? text->bodyTxt->Text() : "";
    }

    // Past the lesson of newcomers, into a match against others.
    bool EnterMatch() {
        if (!Until([&] { return Find<LevelScene>() != nullptr; })) return false;
        const GameConfig& config = program.config.Game.Data();
        Profile().PlayedLevels.MarkAsPlayed(*config.Settings->newPlayerIntroLevel());
        Profile().Monies.SetTrophies(100);
        program.scopes.Session()->Get<LoadLevelSignal>().Dispatch(
            LoginMode::Quick,
            {.arena = config.arenas.front().Get(),
             .levelTemplate = config.GetLevelById("scrapyard")},
            nullptr);
        return Until([&] { return Profile().ActiveMatch.MatchJoinInfo() != nullptr; }) &&
               Until([&] { return !program.scopes.Session()->Get<UserProfile>().Dirty(); });
    }

    TestServices& services;
    GameProgram program;
    double pace = 1;  // of the game, beside that of the services
    std::chrono::steady_clock::time_point last = std::chrono::steady_clock::now();
};

struct RejoinTest : testing::Test {
    RejoinTest() {
        for (const auto& [name, value] : services.Settings()) {
            setenv(name.c_str(), value.c_str(), 1);
        }
    }
    ~RejoinTest() override {
        for (const auto& [name, value] : services.Settings()) unsetenv(name.c_str());
    }
    // Plays until the program is killed: what counts is what was on the disk in that moment.
    void PlayAndGetKilled() {
        const TemporaryFolder playing;
        Client client(services, playing.Path());
        ASSERT_TRUE(client.EnterMatch());
        room = client.Profile().ActiveMatch.MatchJoinInfo()->roomId;
        account = client.Profile().Varnel();
        std::filesystem::copy(playing.Path(), disk.Path(),
                              std::filesystem::copy_options::recursive |
                                  std::filesystem::copy_options::overwrite_existing);
    }

    const CapturedLog log;
    TestServices services;
    const TemporaryFolder disk;
    std::string room, account;
};

TEST_F(RejoinTest, InTimeThePlayerIsInHisMatchAgain) {
    PlayAndGetKilled();
    Client client(services, disk.Path());
    ASSERT_TRUE(client.Until([&] { return client.Find<LevelScene>() != nullptr; }));
    EXPECT_EQ(client.Find<LevelScene>()->World().Setup.Level.id, "scrapyard");
    EXPECT_EQ(client.Profile().ActiveMatch.MatchJoinInfo()->roomId, room);
    EXPECT_TRUE(client.Until([&] { return client.Find<LevelScene>()->World().Frame() > 30; }));
}

TEST_F(RejoinTest, TooLateHeReadsHowItEnded) {
    PlayAndGetKilled();
    services.matches.CloseMatches();
    WorldResultTO result;
    result.scoresByTeam = {5, 3};
    WorldResultTeam team;
    team.team = 1;
    team.players.emplace_back(WorldPlayerTO())->varnel = account;
    result.teams.emplace_back(std::move(team));
    services.gameWeb.results[room] = ToBase64(result.ToBytes());

    Client client(services, disk.Path());
    ASSERT_TRUE(client.Until([&] { return client.Find<MainMenu>() != nullptr; }));
    auto& waiting = client.program.scopes.Session()->Get<FrontEndPostMatchDisplay>();
    client.program.engine.tasklets.StartTasklet(waiting.PopAllQueuesTask());
    EXPECT_TRUE(client.Until([&] { return !client.Reads().empty(); }, 5));
    EXPECT_EQ(client.Reads(), "Your previous match ended...\n5 - 3");
    EXPECT_GT(client.Profile().Monies.Trophies(), 100);
}

TEST_F(RejoinTest, TheServiceGetsToSeeHowItWasAndWhatHeHas) {
    Client client(services, disk.Path());
    ASSERT_TRUE(client.EnterMatch());
    const std::string match = client.Profile().ActiveMatch.MatchJoinInfo()->roomId;
    client.Find<LevelScene>()->World().End();
    EXPECT_FALSE(client.Profile().ActiveMatch.MatchJoinInfo());
    EXPECT_TRUE(client.Until([&] { return services.gameWeb.results.contains(match); }));
    EXPECT_TRUE(services.gameWeb.profiles.contains(client.Profile().Varnel()));
}

// Rewards first; then the menu says that the others wait, and leads on with them.
TEST_F(RejoinTest, WhoStaysIsInTheNextMatchAsWell) {
    Client client(services, disk.Path());
    ASSERT_TRUE(client.EnterMatch());
    const std::string first = client.Profile().ActiveMatch.MatchJoinInfo()->roomId;
    client.Find<LevelScene>()->World().End();
    client.pace = 20;
    ASSERT_TRUE(client.Until([&] { return client.Find<NextMatchJoinUi>() != nullptr; }));
    client.pace = 1;
    for (int frame = 0; frame < 100; ++frame) client.Frame();
    auto& handler = client.program.scopes.Session()->Get<NextMatchHandler>();
    const auto* panel = client.Find<NextMatchJoinUi>();
    EXPECT_TRUE(panel->Running());
    EXPECT_FALSE(panel->cancelBtn->Object().Active());
    panel->joinBtn->OnClick({});
    EXPECT_TRUE(client.Until([&] { return client.Find<NextMatchWaitingDialog>() != nullptr; }));
    EXPECT_TRUE(client.Until([&] { return handler.JoinedPlayers().size() == 1; }));

    client.Find<NextMatchWaitingDialog>()->CloseFromEscKey();
    EXPECT_FALSE(handler.UserJoinedNextMatch());
    EXPECT_TRUE(client.Until([&] { return handler.JoinedPlayers().empty(); }));
    panel->joinBtn->OnPress({});
    panel->joinBtn->OnClick({});
    handler.TrySetMsToStartNextMatch(500);
    ASSERT_TRUE(client.Until([&] { return client.Find<LevelScene>() != nullptr; }));
    EXPECT_TRUE(client.Find<LevelScene>()->World().Setup.SetupTO.arena());
    ASSERT_TRUE(client.Until([&] { return client.Profile().ActiveMatch.MatchJoinInfo(); }));
    EXPECT_NE(client.Profile().ActiveMatch.MatchJoinInfo()->roomId, first);
}

}  // namespace
}  // namespace grindle
