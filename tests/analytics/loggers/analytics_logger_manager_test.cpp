/*
 * Tests how the manager passes events and session calls on to its loggers. Recording loggers write
 * each call into one shared string, and Calls() runs some frames and returns what was added since
 * it was last asked. The expected texts therefore show order and timing as well as content.
 */
#include "analytics/loggers/analytics_logger_manager.h"

#include <gtest/gtest.h>

#include "analytics/support/analytics_app.h"

namespace grindle {
namespace {

class AnalyticsLoggerManagerTest : public testing::Test {
  protected:
    std::string Calls(int frames = 0, double seconds = 0.1) {
        for (int i = 0; i < frames; ++i) app.engine.RunFrame(seconds);
        return std::exchange(calls, {});
    }

    TemporaryFolder folder;
    std::string calls;
    // Comes after folder and calls, which it and its loggers use, so it is destroyed before them.
    AnalyticsApp app{folder.Path()};
    RecordingLogger& first = app.Manager().AddLogger(std::make_unique<RecordingLogger>(calls));
};

TEST_F(AnalyticsLoggerManagerTest, HandsOverOneEventAFrameAndTheRestWhenTheSessionEnds) {
    app.Events().StartSession();
    for (const char* name : {"a", "b", "c", "d"}) app.Track(name);
    EXPECT_EQ(Calls(), "start ");
    EXPECT_EQ(Calls(1), "a ");
    EXPECT_EQ(Calls(1), "b ");
    app.Events().EndSession();
    // Events still waiting do not get a frame each at the end: they all go before the flush.
    EXPECT_EQ(Calls(), "c d flush send end ");
    app.Track("late");
    app.Events().StartSession();
    app.Events().EndSession();
    EXPECT_EQ(Calls(3), "start end ") << "without any event there is nothing to send";
}

TEST_F(AnalyticsLoggerManagerTest, SendsEveryTenSecondsButNothingWhileAnalyticsAreOff) {
    app.Events().StartSession();
    Calls();
    EXPECT_EQ(Calls(10, 1), "");
    // Ten seconds have to be exceeded: ten frames of one second send nothing, the eleventh does.
    EXPECT_EQ(Calls(1, 1), "send ");
    auto& application = app.app->Get<GameApplicationAnalytics>();
    application.Enabled = false;
    app.Track("kept");
    EXPECT_EQ(Calls(30, 1), "");
    app.Events().EndSession();
    // While analytics are off, the end of the session neither sends nor drops the event; it waits
    // for the next session.
    EXPECT_EQ(Calls(), "end ");
    application.Enabled = true;
    app.Events().StartSession();
    EXPECT_EQ(Calls(1), "start kept ");
}

TEST_F(AnalyticsLoggerManagerTest, AFailingLoggerTakesNothingFromTheNext) {
    auto& second = app.Manager().AddLogger(std::make_unique<SecondLogger>(calls));
    // A second logger of the same type is not added; the one already there is returned.
    EXPECT_EQ(&app.Manager().AddLogger(std::make_unique<RecordingLogger>(calls)), &first);
    EXPECT_EQ(app.Manager().FindLogger<SecondLogger>(), &second);
    first.fails = true;
    second.SetEnabled(false);
    app.Events().StartSession();
    app.Track("a");
    Calls(1);
    EXPECT_EQ(second.events.size(), 1u);
    app.Manager().Flush();
    // The disabled logger still gets events and is flushed, but is not told to send.
    EXPECT_EQ(Calls(), "flush send flush ");
}

}  // namespace
}  // namespace grindle
