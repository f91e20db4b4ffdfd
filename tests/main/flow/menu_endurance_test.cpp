// Screens that are opened again and again leave nothing behind.
#include <gtest/gtest.h>

#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// Opens a screen of the menu a hundred times and compares how many scene objects and signal
// subscriptions there are after the first visit and after the last. SignalWatch has new signals
// noted in the list that is returned here, which holds them weakly and so keeps none of them
// alive. The watch has to exist before Home is made, or the signals of the start would be missed.
std::vector<Weak<BaseSignal>>& Signals() {
    static std::vector<Weak<BaseSignal>> signals;
    return signals;
}

// Notes all signals that are made while it exists.
class SignalWatch {
  public:
    SignalWatch() {
        // The list is static and outlives a test, so what an earlier one has noted is dropped.
        Signals().clear();
        BaseSignal::DebugInstanceCreated = [](BaseSignal& made) { Signals().emplace_back(&made); };
    }
    // The hook is shared by all signals, so it is taken back when the watch ends.
    ~SignalWatch() { BaseSignal::DebugInstanceCreated = nullptr; }

    static size_t CountSubscriptions() {
        // Dead signals go first, as the loop below follows each reference without asking.
        std::erase_if(Signals(), [](const auto& signal) { return !signal; });
        size_t count = 0;
        for (const auto& signal : Signals()) count += signal->GetInvocationList().size();
        return count;
    }
};

// Counts all objects but those that sleep in a pool and wait for their next use.
size_t CountObjects(std::span<SceneObject* const> objects) {
    size_t count = objects.size();
    for (const SceneObject* object : objects) {
        // The sleeper itself is counted, but nothing below it. Of two objects, a sleeper with five
        // children and another with one child, the result is 2 + 1 = 3.
        if (object->name != "slept") count += CountObjects(object->Children());
    }
    return count;
}

struct Screen {
    const char* name;
    MenuPlace tab;
};
// GoogleTest finds this by the type and names the screen in its messages.
void PrintTo(const Screen& screen, std::ostream* out) {
    *out << screen.name;
}

class Endurance : public testing::TestWithParam<Screen> {};

TEST_P(Endurance, AHundredVisitsLeaveWhatTheFirstOneLeft) {
    const CapturedLog log;
    const SignalWatch watch;
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    Engine& engine = home.engine;
    const EntityTemplate* hero = home.Profile().ConfigCache().CharacterEntitiesSorted.front();
    const auto wait = [&] {
        // Twelve frames of a tenth make 1.2 seconds.
        for (int i = 0; i < 12; ++i) engine.RunFrame(0.1);
    };
    const auto visit = [&] {
        menu->Goto(GetParam().tab,
                   GetParam().tab == MenuPlace::Hero ? ScreenLaunchData(hero) : ScreenLaunchData());
        wait();
        home.Get<RootUI>().Dialogs().CloseAllDialogs();
        menu->Goto(MenuPlace::Social, {});  // whose screen is always the same
        wait();
    };
    const auto objects = [&] {
        return CountObjects(engine.scenes.Lasting().Objects()) +
               CountObjects(engine.scenes.Current().Objects());
    };
    // The first visit may fill pools that are kept, so counting begins after it.
    visit();
    const size_t objectsBefore = objects();
    const size_t subscriptionsBefore = SignalWatch::CountSubscriptions();
    // Shows that signals are noted at all; otherwise 0 would be compared with 0 below.
    EXPECT_GT(subscriptionsBefore, 100u);
    for (int i = 1; i < 100; ++i) visit();
    EXPECT_EQ(objects(), objectsBefore);
    EXPECT_EQ(SignalWatch::CountSubscriptions(), subscriptionsBefore);
}

INSTANTIATE_TEST_SUITE_P(Menus, Endurance,
                         testing::Values(Screen{"Arenas", MenuPlace::Arenas},
                                         Screen{"Heroes", MenuPlace::Heroes},
                                         Screen{"Hero", MenuPlace::Hero},
                                         Screen{"Shop", MenuPlace::Shop},
                                         Screen{"Leaderboard", MenuPlace::Leaderboard},
                                         Screen{"Profile", MenuPlace::Profile},
                                         Screen{"Divisions", MenuPlace::Divisions}),
                         [](const auto& made) { return made.param.name; });

}  // namespace
}  // namespace grindle
