/*
 * Runs the analytics service inside a small app and looks at what it writes into events: a running
 * number, times, the session and the device. One test restarts the app on the same folder, one
 * sends an event marked to be told once. The last uses the mapper alone, which turns flat
 * "group:name" parameters into nested JSON.
 */
#include "analytics/analytics.h"

#include <gtest/gtest.h>

#include "analytics/session/game_analytics_mapper.h"
#include "analytics/support/analytics_app.h"
#include "support/test_clock.h"

namespace grindle {
namespace {

// The parameter must exist, as the result of Find is dereferenced unchecked. T must be the very
// type that is stored: std::get throws when asked for int where an int64_t is held.
template <class T>
T ValueOf(const AnalyticEvent& event, const char* name) {
    return std::get<T>(*event.Params.Find(name));
}

TEST(Analytics, NumbersGoOnFromRunToRunAndEventsKnowTheirDevice) {
    const TemporaryFolder folder;
    std::string device;
    // Each turn builds a new app on the same folder, like a restart: only what was saved there
    // carries over.
    for (int run = 0; run < 2; ++run) {
        AnalyticsApp app(folder.Path());
        TestClock clock;
        app.Events().clock = &clock;
        app.Track("early");  // its number is lost
        EXPECT_EQ(app.log.Take().find("30 Attempting to send analytic event early before"), 0u);
        app.Events().StartSession();
        clock.passed += std::chrono::seconds(1);
        // Both values given here belong to the service, which overwrites them: "7" becomes "1.0"
        // and "mine" becomes "Linux".
        AnalyticEvent event("a", {{"root:event_version", "7"}, {"device:os", "mine"}});
        app.Events().TrackEvent(event);
        // The early event uses up one number per run, so this one gets 1 in the first run and 3 in
        // the second.
        EXPECT_EQ(ValueOf<int>(event, "root:event_sequence"), run * 2 + 1);
        EXPECT_EQ(ValueOf<std::string>(event, "root:event_version"), "1.0");
        EXPECT_EQ(ValueOf<std::string>(event, "device:os"), "Linux");
        EXPECT_EQ(ValueOf<int64_t>(event, "root:event_time"), 1'700'000'001'000);
        EXPECT_EQ(ValueOf<int64_t>(event, "session:start_time"), 1'700'000'000'000);
        EXPECT_EQ(ValueOf<std::string>(event, "session:session_id"), app.Events().SessionId);
        const std::string now = app.store.GetString("InstallationId");
        EXPECT_EQ(now.size(), 36u);
        EXPECT_TRUE(device.empty() || device == now);
        device = now;
    }
}

TEST(Analytics, WhatIsToldOnceIsToldOnce) {
    const TemporaryFolder folder;
    std::string calls;
    AnalyticsApp app(folder.Path());
    const auto& logger = app.Manager().AddLogger(std::make_unique<RecordingLogger>(calls));
    app.Events().StartSession();
    for (int i = 0; i < 2; ++i) {
        AnalyticEvent event("first");
        // With true as second argument the name counts only once; the frame afterwards gives the
        // manager its chance to hand over a second event, if there were one.
        app.Events().TrackEvent(event, true);
        app.engine.RunFrame(0.1);
    }
    EXPECT_EQ(logger.events.size(), 1u);
}

TEST(GameAnalyticsMapper, MakesGroupsOfFlatNames) {
    // Takes the event by value, so the mapper may rewrite it while the caller's stays as it was.
    const auto map = [](AnalyticEvent event) {
        GameAnalyticsMapper().MapEvents(event);
        return ToJson(event.Params);
    };
    AnalyticEvent collect = AnalyticEvent::CreateCollect("wood", "chest");
    collect.AddParam("application:app_id", "7")
        .AddParam("root:event_type", "ig.collect")
        .AddParam("device:os", "Linux")
        .AddParam("session:start_time", int64_t{1'500'000'000'000});
    // Names in "root" move to the top level. The device group is missing here, yet it is present
    // for session.start below.
    EXPECT_EQ(map(collect), R"({"attributes":{"ig_item":"wood","ig_item_group":"chest"},)"
                            R"("application":{"app_id":"7"},"event_type":"ig.collect",)"
                            R"("session":{"start_time":1500000000000}})");
    const std::vector<AnalyticParams> tests{{{"name", "multiplayer"}}};
    // Only the first colon splits, so "a:b:c" becomes "b:c" inside "a". A name that begins with a
    // colon has no group and stays whole.
    EXPECT_EQ(map(AnalyticEvent(
                  "session.start",
                  {{"device:os", "Linux"}, {"a:b:c", 1.5}, {":d", true}, {"root:testing", tests}})),
              R"({":d":true,"device":{"os":"Linux"},"a":{"b:c":1.5},)"
              R"("testing":[{"name":"multiplayer"}]})");
    // One key cannot hold both a plain value and a group, so this clash throws.
    EXPECT_THROW(map(AnalyticEvent("a", {{"attributes", 1}, {"attributes:b", 2}})), Error);
}

}  // namespace
}  // namespace grindle
