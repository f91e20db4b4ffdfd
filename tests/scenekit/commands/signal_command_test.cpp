/*
 * Binds commands to signals in a container and follows when a command is made, injected, run and
 * dropped. The commands write to the shared list of events, which the fixture clears before each
 * test, so the order of the entries shows the order of the calls. One command is kept between
 * dispatches and the other lives for a single outer dispatch.
 */
#include "scenekit/commands/signal_command.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

std::vector<std::string> events;
using Events = std::vector<std::string>;

struct Profile {
    std::string name = "Zoe";
};

struct GreetSignal : Signal<std::string, int> {};
struct GreetCommand : SignalCommand<std::string, int> {
    Profile* profile = nullptr;
    int greeted = 0;

    GreetCommand() { events.push_back("made"); }
    void Inject(Container& scope) { scope.Get(profile); }
    void Execute(std::string word, int times) override {
        greeted += times;
        events.push_back(word + " " + profile->name + " " + std::to_string(greeted));
    }
};

struct CountSignal : Signal<> {};
struct CountCommand : SignalCommand<>, SingleLifespanCommand {
    CountSignal* again = nullptr;
    int count = 0;

    void Inject(Container& scope) { scope.Get(again); }
    void Execute() override {
        // The dispatch comes before the push, so three nested calls run on one command and each
        // reports the final count of 3.
        if (++count < 3) again->Dispatch();
        events.push_back(std::to_string(count));
    }
};

struct SignalCommandTest : testing::Test {
    SignalCommandTest() { events.clear(); }
    std::shared_ptr<Container> scope = std::make_shared<Container>();
    Profile profile;
};

TEST_F(SignalCommandTest, IsMadeByTheFirstDispatchAndKept) {
    BindCommand<GreetSignal, GreetCommand>(*scope);
    auto& signal = scope->Get<GreetSignal>();
    EXPECT_EQ(events, Events{});

    EXPECT_THROW(signal.Dispatch("Hello", 1), Error) << "there is no profile yet";
    scope->BindInstance(profile);
    signal.Dispatch("Hello", 1);
    signal.Dispatch("Bye", 2);
    // The command made by the failed dispatch is not kept, hence the second "made"; the next one
    // stays and adds up 1 + 2 = 3.
    EXPECT_EQ(events, (Events{"made", "made", "Hello Zoe 1", "Bye Zoe 3"}));
    EXPECT_EQ(scope->Get<GreetCommand>().greeted, 3);
}

TEST_F(SignalCommandTest, SingleLifespanMakesOneForEachDispatch) {
    BindCommand<CountSignal, CountCommand>(*scope);
    scope->Get<CountSignal>().Dispatch();
    EXPECT_EQ(events, (Events{"3", "3", "3"})) << "its own dispatches reach the same one";
    EXPECT_EQ(scope->Find<CountCommand>(), nullptr);
    scope->Get<CountSignal>().Dispatch();
    // A command kept from before would count on to 4 and add a single event.
    EXPECT_EQ(events.size(), 6u);
}

}  // namespace
}  // namespace grindle
