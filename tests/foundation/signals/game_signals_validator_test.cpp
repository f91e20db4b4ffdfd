/*
 * Switches on the checks that watch signals for misuse and reads their warnings from the captured
 * log. The checks hang on static hooks, so TearDown has to clear them and the path function, or
 * they would stay on for later tests. They only report: the signal still adds and dispatches as
 * before.
 */
#include "foundation/signals/game_signals_validator.h"

#include <gtest/gtest.h>

#include <optional>

#include "foundation/signals/fast_signal.h"
#include "foundation/signals/listener.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

void Report(int) {}

class GameSignalsValidatorTest : public testing::Test {
  protected:
    void SetUp() override { GameSignalsValidator::EnableAllValidations(); }
    void TearDown() override {
        BaseSignal::DebugPreAdd = nullptr;
        BaseSignal::DebugPreDispatch = nullptr;
        GameSignalsValidator::PathIfInactive = nullptr;
    }
    std::string calls;
    CapturedLog log;
};

TEST_F(GameSignalsValidatorTest, ReportsMisuseAndChangesNothing) {
    FastSignal<int> signal;
    std::optional<Listener> listener{std::in_place, "a", calls};
    signal.Add(Bind<&Listener::On>(&*listener));
    // AddUnique with a callback already in the list is no misuse, so it leaves the log empty,
    // whereas the Add further down warns and still adds it.
    signal.AddUnique(Bind<&Listener::On>(&*listener));
    signal.Dispatch(1);
    EXPECT_EQ(log.Take(), "");
    signal.Add(Bind<&Listener::On>(&*listener));
    EXPECT_EQ(log.Take(),
              "20003 Signal callback 'On' of 'grindle::Listener' was added multiple times. Use "
              "AddUnique if you want to lazy add once.\n");
    signal.Dispatch(2);
    EXPECT_EQ(calls, "a1 a2 a2 ");
    listener.reset();
    signal.Dispatch(3);
    const std::string report =
        "20003 Signal validation failed for callback 'On' by 'grindle::Listener'. Maybe the "
        "component got destroyed without calling Signal.Remove().\n";
    // The listener is in the list twice, so its end is reported once for each entry.
    EXPECT_EQ(log.Take(), report + report);
}

TEST_F(GameSignalsValidatorTest, ReportsWhatNobodyWillRemove) {
    Signal<int> signal;
    // A free function has no target object, so the validator calls it anonymous.
    signal.Add(Bind<&Report>());
    EXPECT_NE(log.Take().find("Anonymous signal callback 'Report' of"), std::string::npos);
    // An empty path means that the target is active. The name serves as the path here, so the
    // listener with an empty name passes without a warning and "Hud/Score" is reported.
    GameSignalsValidator::PathIfInactive = [](const Live& target) {
        return dynamic_cast<const Listener&>(target).name;
    };
    Listener asleep("Hud/Score", calls), awake("", calls);
    signal.Add(Bind<&Listener::On>(&awake));
    EXPECT_EQ(log.Take(), "");
    signal.Add(Bind<&Listener::On>(&asleep));
    EXPECT_NE(log.Take().find("disabled in hierachy. @ Hud/Score.\n"), std::string::npos);
}

}  // namespace
}  // namespace grindle
