// What the services hear of a player: from his login to the end of the program.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>
#include <thread>

#include "app/signals/scene_signals.h"
#include "foundation/threads/thread.h"
#include "main/support/home.h"
#include "match/level_scene.h"
#include "match/runtime/next_match_handler.h"
#include "peers/test_services.h"
#include "simulation/core/world.h"
#include "support/captured_log.h"
#include "support/environment.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

// Services in a thread of their own, as the program waits for its last events.
class WorkingServices {
  public:
    WorkingServices() {
        thread_ = Thread([this](std::stop_token stop) {
            while (!stop.stop_requested()) {
                services_.Work();
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
        });
    }
    TestServices& Stop() {
        thread_.RequestStop();
        thread_.Join();
        return services_;
    }

  private:
    static std::map<std::string, std::string> OfEvents(std::map<std::string, std::string> all) {
        std::erase_if(
            all, [](const auto& each) { return each.first.find("EVENT") == std::string::npos; });
        return all;
    }

    TestServices services_;
    const Environment settings_{OfEvents(services_.Settings())};
    Thread thread_;
};

// The events that arrive of a player who signs in, is taken into his first match, and ends that
// somehow.
EventStream Play(const std::function<void(Home& home, LevelScene& match)>& end) {
    const CapturedLog log;
    const TemporaryFolder folder;
    WorkingServices services;
    {
        Home home(folder.Path());
        home.Run(20);
        auto* match = home.Find<LevelScene>();
        EXPECT_TRUE(match);
        if (match) end(home, *match);
        home.Run(1);
    }
    return services.Stop().events;
}

TEST(MatchEvents, TellTheWholeWayOfAPlayerInItsOrder) {
    const EventStream stream = Play([](Home&, LevelScene& match) { match.World().End(); });
    const std::vector<std::string> names = stream.Names();
    auto next = names.begin();
    for (const char* name : {"session.start", "app.view", "pvp.hero_select", "performance.loading",
                             "performance.gameplay", "pvp.summary", "session.end"}) {
        next = std::find(next, names.end(), name);
        EXPECT_NE(next, names.end()) << name << " in " << testing::PrintToString(names);
    }
    for (const std::string& event : stream.events) {
        const bool isStart = event.find("\"event_type\":\"session.start\"") != event.npos;
        EXPECT_EQ(event.find("\"device\":{") != event.npos, isStart) << event;
        EXPECT_EQ(event.find("253402300800000"), event.npos) << event;
    }
}

TEST(MatchEvents, NameTheMatchAlsoOfWhoLeavesIt) {
    const EventStream stream = Play([](Home& home, LevelScene& match) {
        match.Services().Get<NextMatchHandler>().UserExitedMatch();
        home.Get<LoadMainMenuSignal>().Dispatch();
    });
    std::set<std::string> matches;
    int reports = 0;
    for (const std::string& event : stream.events) {
        reports += event.find("\"performance.gameplay\"") != event.npos;
        constexpr std::string_view kName = "\"battle_id\":\"";
        const size_t id = event.find(kName);
        if (id == event.npos) continue;
        const size_t begin = id + kName.size();
        matches.insert(event.substr(begin, event.find('"', begin) - begin));
    }
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(matches.size(), 1u) << testing::PrintToString(matches);
}

}  // namespace
}  // namespace grindle
