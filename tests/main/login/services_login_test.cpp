#include "main/login/services_login.h"

#include <gtest/gtest.h>

#include "main/support/online_game.h"
#include "main/services/bramble_comms.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

class ServicesLoginTest : public testing::Test {
  protected:
    // Starts the game anew, as the next time that the player comes.
    void Start() {
        game.reset();
        game.emplace(services, folder.Path(), GameProgram::Player());
        game->engine.tasklets.onError = [this](std::exception_ptr) { hasFailed = true; };
    }
    // Runs a routine. True when it has come to its end.
    bool Play(Routine routine) {
        const TaskletPtr task = game->engine.tasklets.StartTasklet(std::move(routine));
        return game->RunUntil([&] { return task->Finished(); }) && !std::exchange(hasFailed, false);
    }
    // What stands between the player and his game after all steps.
    std::string LogInCompletely() {
        auto& login = game->Get<ServicesLogin>();
        EXPECT_TRUE(Play(login.LogIn()));
        EXPECT_TRUE(Play(login.Sync()));
        if (login.GetProblem()) return login.GetProblem()->message;
        EXPECT_TRUE(Play(login.DownloadNewerData()));
        return login.GetProblem() ? login.GetProblem()->message : "";
    }

    CapturedLog log;
    TestServices services;
    const TemporaryFolder folder;
    std::optional<OnlineGame> game;
    bool hasFailed = false;
};

TEST_F(ServicesLoginTest, GivesANewcomerAnAccountAndNewerData) {
    Start();
    services.switches.Set("sync=newer:game+lang+news");
    EXPECT_EQ(LogInCompletely(), "");
    EXPECT_EQ(game->config.Game.Version(), "newer");
    EXPECT_EQ(game->config.Lang.Version(), "newer");
    EXPECT_EQ(game->config.News.Version(), "newer");
    EXPECT_FALSE(game->config.Game.Data().levels.empty());

    const std::string token = game->device.Ruvel.Get();
    const std::string account = game->Get<BrambleComms>().Services().Authentication.Varnel;
    EXPECT_NE(token, "");
    const std::string written = log.Take();
    for (const std::string& secret : {token, services.accounts.FindByToken(token)->ticket}) {
        EXPECT_EQ(written.find(secret), std::string::npos);
    }

    // The player is who he was at the next start, and has what he took.
    Start();
    EXPECT_EQ(game->config.Game.Version(), "newer");
    EXPECT_EQ(LogInCompletely(), "");
    EXPECT_EQ(game->Get<BrambleComms>().Services().Authentication.Varnel, account);
}

TEST_F(ServicesLoginTest, SaysWhatStandsInTheWay) {
    Start();
    const char* noConnection =
        "Could not connect to server. Please check your internet connection.";
    const char* nonsense =
        "The server answered something that this game does not understand. Please try again.";
    const std::pair<const char*, const char*> cases[] = {
        {"sync=maintenance:Back at noon", "Back at noon"},
        {"sync=status:500", noConnection},
        {"sync=hang-up", noConnection},
        {"sync=garbage", noConnection},
        {"userservice=status:2", "Please log in again."},
        {"files=status:404", noConnection},
        {"files=half,hang-up", noConnection},
        {"sync=body:<html>", nonsense},
        {"files=body:<html>", nonsense},
        {"files=body:", nonsense},
        {"sync=", ""},
    };
    for (const auto& [trouble, problem] : cases) {
        services.switches = {};
        services.switches.Set("sync=newer:game");
        services.switches.Set(trouble);
        game->Get<BrambleComms>().Services().Authentication = {};
        EXPECT_EQ(LogInCompletely(), problem) << trouble;
    }
}

TEST_F(ServicesLoginTest, EndsWhateverIsWrongAtTheDoor) {
    Start();
    std::string told;
    game->Get<ErrorHandling>().ShowIncident = [&](const ErrorIncident& incident) {
        told += incident.FriendlyMessage;
    };
    game->speed = 20;
    for (const char* trouble : {"connect=hang-up", "connect=stranger"}) {
        services.switches = {};
        services.switches.Set(trouble);
        services.Work();  // the door stands in a thread of its own, and hears of it here
        Routine login = game->Get<ServicesLogin>().LogIn();
        const TaskletPtr task = game->engine.tasklets.StartTasklet(std::move(login));
        EXPECT_TRUE(game->RunUntil([&] { return task->Finished(); })) << trouble;
        EXPECT_EQ(std::exchange(told, {}), "Disconnected from server.") << trouble;
        EXPECT_EQ(game->device.Ruvel.Get(), "");
    }
}

}  // namespace
}  // namespace grindle
