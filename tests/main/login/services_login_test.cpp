#include "main/login/services_login.h"

#include "main/support/online_program_test.h"

namespace grindle {
namespace {

class ServicesLoginTest : public OnlineProgramTest {
  protected:
    // What stands between the player and his game after all steps.
    std::string LogInCompletely() {
        auto& login = Get<ServicesLogin>();
        EXPECT_TRUE(Play(login.LogIn()));
        EXPECT_TRUE(Play(login.Sync()));
        if (login.GetProblem()) return login.GetProblem()->message;
        EXPECT_TRUE(Play(login.DownloadNewerData()));
        return login.GetProblem() ? login.GetProblem()->message : "";
    }
};

TEST_F(ServicesLoginTest, GivesANewcomerAnAccountAndNewerData) {
    services.switches.Set("sync=newer:game+lang+news");
    EXPECT_EQ(LogInCompletely(), "");
    EXPECT_EQ(program->config.Game.Version(), "newer");
    EXPECT_EQ(program->config.Lang.Version(), "newer");
    EXPECT_EQ(program->config.News.Version(), "newer");
    EXPECT_FALSE(program->config.Game.Data().levels.empty());

    const std::string token = program->device.Ruvel.Get();
    const std::string account = Get<BrambleComms>().Services().Authentication.Varnel;
    EXPECT_NE(token, "");
    const std::string written = log.Take();
    for (const std::string& secret : {token, services.accounts.FindByToken(token)->ticket}) {
        EXPECT_EQ(written.find(secret), std::string::npos);
    }

    // At the next start he is who he was, and has what he took.
    Start();
    EXPECT_EQ(program->config.Game.Version(), "newer");
    EXPECT_EQ(LogInCompletely(), "");
    EXPECT_EQ(Get<BrambleComms>().Services().Authentication.Varnel, account);
}

TEST_F(ServicesLoginTest, SaysWhatStandsInTheWay) {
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
        Get<BrambleComms>().Services().Authentication = {};
        EXPECT_EQ(LogInCompletely(), problem) << trouble;
    }
}

TEST_F(ServicesLoginTest, EndsWhateverIsWrongAtTheDoor) {
    std::string told;
    Get<ErrorHandling>().ShowIncident = [&](const ErrorIncident& incident) {
        told += incident.FriendlyMessage;
    };
    for (const char* trouble : {"connect=hang-up", "connect=stranger"}) {
        services.switches = {};
        services.switches.Set(trouble);
        services.Work();  // the door stands in a thread of its own, and hears of it here
        Routine login = Get<ServicesLogin>().LogIn();
        const TaskletPtr task = program->engine.tasklets.StartTasklet(std::move(login));
        for (int i = 0; i < 600 && !task->Finished(); ++i) Frame(0.1);
        EXPECT_TRUE(task->Finished()) << trouble;
        EXPECT_EQ(std::exchange(told, {}), "Disconnected from server.") << trouble;
        EXPECT_EQ(program->device.Ruvel.Get(), "");
    }
}

}  // namespace
}  // namespace grindle
