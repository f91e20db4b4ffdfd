// A program that is killed again and again while it tells events, and services that fail in turn.
#include <gtest/gtest.h>
#include <rapidjson/document.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <map>
#include <optional>
#include <set>
#include <thread>

#include "analytics/analytics.h"
#include "main/program/game_program.h"
#include "peers/test_services.h"
#include "support/captured_log.h"
#include "support/environment.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

// Tells events until the program is killed. Says first that it has started, which takes a busy
// machine a while.
[[noreturn]] void TellEvents(const fs::path& folder, const fs::path& started, bool hasNews) {
    const CapturedLog log(LogLevel::Error);
    GameProgram program({}, MatchServices(), folder);
    auto& analytics = program.scopes.App()->Get<Analytics>();
    analytics.StartSession();
    std::ofstream(started).flush();
    while (true) {
        AnalyticEvent event("test", {{"attributes:filling", std::string(300, 'x')}});
        if (hasNews) analytics.TrackEvent(event);
        program.engine.RunFrame(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

struct Event {
    std::string id;
    int number;
};
Event Read(const std::string& json) {
    rapidjson::Document document;
    document.Parse(json.c_str());
    return {document["event_id"].GetString(), document["event_sequence"].GetInt()};
}

TEST(KilledProgram, LosesNoEventOfTheDiskAndUsesNoNumberTwice) {
#ifdef __SANITIZE_THREAD__
    GTEST_SKIP() << "a fork has no threads under this checker";
#endif
    constexpr int kRounds = 20, kMostRounds = 200;
    constexpr size_t kWanted = 100;  // for which a busy machine needs more rounds
    constexpr int kMostInAFile = 10;
    const char* troubles[] = {"stream=status:503", "stream=silent", "stream=hang-up,once",
                              "identity=garbage,once", "stream="};
    TestServices services;
    const Environment settings(services.Settings());
    const TemporaryFolder folder;
    const fs::path events = folder / "EventPersistence";
    const fs::path started = folder / "started";
    const auto run = [&](bool hasNews, const auto& isEnough) {
        fs::remove(started);
        const pid_t program = fork();
        if (program == 0) TellEvents(folder.Path(), started, hasNews);
        while (!fs::exists(started) || !isEnough()) {
            if (waitpid(program, nullptr, WNOHANG) != 0) throw Error("It has ended by itself.");
            services.Work();
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        kill(program, SIGKILL);
        waitpid(program, nullptr, 0);
    };

    std::set<std::string> onDisk;
    std::srand(7);
    int round = 0;
    for (; round < kRounds || (onDisk.size() <= kWanted && round < kMostRounds); ++round) {
        services.switches.Set(troubles[round % std::size(troubles)]);
        std::optional<SteadyTime> end;
        run(true, [&] {
            if (!end)
                end = SteadyTime::clock::now() + std::chrono::milliseconds(40 + std::rand() % 150);
            return SteadyTime::clock::now() > *end && fs::exists(events);
        });
        for (const auto& file : fs::directory_iterator(events)) {
            if (file.path().has_extension() && file.path().extension().string().size() == 7)
                continue;
            std::ifstream lines(file.path());
            for (std::string line; std::getline(lines, line);) onDisk.insert(Read(line).id);
        }
    }
    services.switches.Set("stream=");
    services.switches.Set("identity=");
    run(false, [&] { return fs::is_empty(events); });

    std::map<int, std::string> idOf;
    std::set<std::string> arrived;
    for (const std::string& json : services.events.events) {
        const Event event = Read(json);
        EXPECT_EQ(idOf.try_emplace(event.number, event.id).first->second, event.id);
        arrived.insert(event.id);
    }
    EXPECT_GT(onDisk.size(), kWanted);
    for (const std::string& id : onDisk) EXPECT_TRUE(arrived.contains(id));
    // An answer may be lost by the service, and another one in the moment of the end.
    EXPECT_LE(services.events.events.size() - arrived.size(),
              static_cast<size_t>(round * 2 * kMostInAFile));
}

}  // namespace
}  // namespace grindle
