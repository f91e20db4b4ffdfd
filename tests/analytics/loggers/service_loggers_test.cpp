/*
 * Tests the two loggers that pass events on to the kits of outside services. Each kit is replaced
 * by one that writes its calls as lines of text, and the test compares the whole text at the end.
 * A call that should have no effect is therefore checked by the line that does not appear.
 */
#include <gtest/gtest.h>

#include "analytics/loggers/aws_mobile_analytics_logger.h"
#include "analytics/loggers/sceno_analytics_logger.h"
#include "analytics/loggers/swrve_logger.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// Each pair starts with a blank, so an event without parameters is just its name and a line break.
std::string ListOf(const AnalyticPayload& payload) {
    std::string list;
    for (const auto& [name, value] : payload) list += " " + name + "=" + value;
    return list + "\n";
}

struct RecordedSwrve : SwrveSdk {
    explicit RecordedSwrve(std::string& calls) : calls(calls) {}
    void Init(int appId, const std::string& apiKey, const User& user) override {
        calls += "init " + std::to_string(appId) + apiKey + user.userId + user.appVersion + "\n";
    }
    void SetUserId(const std::string& id, const std::string& escaped) override {
        calls += "user " + id + " " + escaped + "\n";
    }
    void UserUpdate(const AnalyticPayload& payload) override {
        calls += "update" + ListOf(payload);
    }
    void NamedEvent(const std::string& name, const AnalyticPayload& payload) override {
        calls += name + ListOf(payload);
    }
    void SessionStart() override { calls += "start\n"; }
    void SessionEnd() override { calls += "end\n"; }
    void SendQueuedEvents() override { calls += "send\n"; }
    void FlushToDisk() override { calls += "flush\n"; }
    void SetAutomaticSending(bool on) override { calls += on ? "on\n" : "off\n"; }
    // The logger owns the kit, so the record is kept outside, in a string of the test that is
    // declared before the logger.
    std::string& calls;
};
struct RecordedMobile : MobileAnalyticsSdk {
    explicit RecordedMobile(std::string& calls) : calls(calls) {}
    void ResumeSession() override { calls += "resume\n"; }
    void PauseSession() override { calls += "pause\n"; }
    void RecordEvent(const std::string& name, const AnalyticPayload& attributes) override {
        calls += name + ListOf(attributes);
    }
    std::string& calls;
};

// "none" has no value and must not reach a kit. The others become text: 1.5 stays "1.5" and true
// becomes "True".
const AnalyticEvent kEvent("a", {{"x", 1.5}, {"none", {}}, {"y", true}});

TEST(ServiceLoggers, SwrveKnowsThePlayerOnceHeHasLoggedIn) {
    const CapturedLog log;
    std::string calls;
    SwrveLogger logger({.AppId = 7, .ApiKey = "key"}, std::make_unique<RecordedSwrve>(calls));
    logger.StartSession();
    logger.SendEvents();
    logger.LogEvent(kEvent);
    // The first login starts the kit, the same one again does nothing, and another player only
    // changes the user. That name is passed plain and escaped: "b b" and "b%20b".
    logger.OnLoggedIn("ann", "1.0");
    logger.OnLoggedIn("ann", "1.0");
    logger.OnLoggedIn("b b", "1.0");
    // A change of a player's property goes out twice, as an update of the user and as an event.
    logger.LogEvent(AnalyticEvent("UserPropChange.level", {{"level", 3}}));
    logger.SetEnabled(false);
    // Switching off twice tells the kit once, and the event after it is dropped.
    logger.SetEnabled(false);
    logger.LogEvent(kEvent);
    logger.EndSession();
    EXPECT_EQ(calls,
              "start\na x=1.5 y=True\ninit 7keyann1.0\nuser b b b%20b\nupdate level=3\n"
              "UserPropChange.level level=3\noff\nend\nsend\nflush\n");
    EXPECT_THROW(logger.Purge(), NotImplementedError);
}

TEST(ServiceLoggers, TheCloudsKitForPhonesSendsByItself) {
    std::string calls;
    AWSMobileAnalyticsLogger logger(std::make_unique<RecordedMobile>(calls));
    logger.StartSession();
    logger.LogEvent(kEvent);
    // Leaves no line in the expected text: this logger passes no request to send on to its kit.
    logger.SendEvents();
    logger.EndSession();
    EXPECT_EQ(calls, "resume\na x=1.5 y=True\npause\n");
}

}  // namespace
}  // namespace grindle
