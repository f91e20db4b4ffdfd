/*
 * Drives the Firehose dispatcher against a recorded HTTP client that answers three steps: "id" for
 * an identity, "key" for credentials and "put" for the events. Send() makes one delivery attempt
 * and returns the steps asked, in order, followed by the outcome, so an expectation reads like "id
 * key put arrived". Tests change the clock, the stored settings or one answer between attempts and
 * see from the next list of steps what the dispatcher still remembered.
 */
#include "analytics/kinesis/kinesis_firehose_event_dispatcher.h"

#include <gtest/gtest.h>

#include "analytics/game_application_analytics.h"
#include "engine/services/settings_store.h"
#include "foundation/http/recorded_http_client.h"
#include "foundation/time/server_time.h"
#include "support/captured_log.h"
#include "support/test_clock.h"

namespace grindle {
namespace {

// The cloud: each answer by the part of the address that tells which of its services is asked.
class EventDispatcherTest : public testing::Test {
  protected:
    EventDispatcherTest() {
        http.answer = [this](const HttpRequest& request) {
            const std::string body(request.body->begin(), request.body->end());
            std::string step = request.url.find("firehose") != std::string::npos ? "put" : "key";
            // The address only parts "put" from the rest; the two other steps are told apart by
            // the body.
            if (body.find("IdentityPoolId") != std::string::npos) step = "id";
            asked += step + " ";
            const auto reply = answers.at(step);
            // The reply is always dated 1'700'000'000 seconds, whatever the test clock says, so it
            // can show the dispatcher that its clock is wrong.
            return HttpReply{.status = reply.first,
                             .body = {reply.second.begin(), reply.second.end()},
                             .date = UnixMsToDateTime(1'700'000'000'000)};
        };
    }
    // The callback writes to a local variable, so it must not be called after this returns. The
    // number of rounds is fixed: a dispatcher that does not answer yields "nothing" and does not
    // hang the test.
    std::string Send(KinesisFirehoseEventDispatcher& dispatcher) {
        std::string result = "nothing";
        dispatcher.Send("{}\n", [&](const auto& failure) {
            result = failure ? failure->isRefused ? "refused" : "failed" : "arrived";
        });
        for (int i = 0; i < 10; ++i) dispatcher.Work();
        // Emptying the list lets each call report its own steps only.
        return std::exchange(asked, {}) + result;
    }
    // The dispatcher is built from the fixture's own members; a second one in the same test
    // therefore shares the store and the clock with the first.
    KinesisFirehoseEventDispatcher Make() {
        return {{"us-east-1:pool", "eu-west-1", "stream", ""}, http, store, time, application};
    }
    // Expiration is in Unix seconds, counted from the start of the test clock: 3600 gives
    // 1'700'003'600.
    std::string KeyUntil(int64_t seconds) const {
        return R"({"Credentials":{"AccessKeyId":"a","SecretKey":"b","SessionToken":"c",)"
               R"("Expiration":)" +
               std::to_string(1'700'000'000 + seconds) + "}}";
    }

    CapturedLog log;
    RecordedHttpClient http;
    SettingsStore store;
    TestClock clock;
    // Has to come after clock, which it is built from.
    ServerTime time{clock};
    GameApplicationAnalytics application;
    std::map<std::string, std::pair<int, std::string>> answers{
        {"id", {200, R"({"IdentityId":"visitor"})"}},
        {"key", {200, KeyUntil(3600)}},
        {"put", {200, "{}"}},
    };
    std::string asked;
};

TEST_F(EventDispatcherTest, RemembersWhoItIsAndRenewsItsRightInTime) {
    auto dispatcher = Make();
    EXPECT_EQ(Send(dispatcher), "id key put arrived");
    EXPECT_EQ(http.requests[0].url, "https://cognito-identity.eu-west-1.amazonaws.com/");
    EXPECT_EQ(http.requests[2].url, "https://firehose.us-east-1.amazonaws.com/");
    EXPECT_EQ(Send(dispatcher), "put arrived");
    // The key is good for 60 minutes. After 56 it still has four left, but is renewed already, so
    // that it does not run out on the way.
    clock.passed += std::chrono::minutes(56);
    EXPECT_EQ(Send(dispatcher), "key put arrived");
    // A new dispatcher finds the identity in the store, but not the key, which it has to ask for
    // again.
    auto nextRun = Make();
    EXPECT_EQ(Send(nextRun), "key put arrived");
}

TEST_F(EventDispatcherTest, AWrongClockChangesNothing) {
    clock.passed += std::chrono::hours(24);
    time.SetCurrentTime(1'700'000'000'000);
    auto dispatcher = Make();
    Send(dispatcher);
    // By the clock alone, a day ahead, a key that lasts an hour would look expired and be asked
    // for at each attempt. Asking for "put" only shows that server time counts.
    EXPECT_EQ(Send(dispatcher), "put arrived");
    const auto& headers = http.requests.back().headers;
    EXPECT_EQ(std::ranges::count(headers, "x-amz-date: 20231114T221320Z"), 1);
}

TEST_F(EventDispatcherTest, WithoutAGameServiceARefusalTellsTheTime) {
    for (const auto error : {std::chrono::hours(24), -std::chrono::hours(24)}) {
        // Nobody sets the server time here, so the dated refusal is what puts it right, for a
        // clock that is ahead as for one that is behind.
        clock.passed = error;
        auto dispatcher = Make();
        const auto good = std::exchange(answers["put"], {403, "Signature expired"});
        Send(dispatcher);
        answers["put"] = good;
        // The refusal costs the key but not the identity.
        EXPECT_EQ(Send(dispatcher), "key put arrived");
        const auto& headers = http.requests.back().headers;
        EXPECT_EQ(std::ranges::count(headers, "x-amz-date: 20231114T221320Z"), 1);
        EXPECT_EQ(Send(dispatcher), "put arrived") << "its right is good by that time, too";
    }
}

TEST_F(EventDispatcherTest, WhateverTheServicesAnswerCostsOnlyThisAttempt) {
    struct Case {
        const char* step;
        std::pair<int, std::string> answer;
        const char* result;
        const char* next;
    };
    // A failed "put" drops the key and keeps the identity. A failed "key" keeps the identity as
    // well, unless the service answers ResourceNotFoundException. InvalidArgumentException is
    // about the events themselves: it counts as refused, and the key stays in use.
    const Case cases[] = {
        {"id", {500, ""}, "id failed", "id key put arrived"},
        {"id", {200, "<html>"}, "id failed", "id key put arrived"},
        {"key", {200, R"({"Credentials":7})"}, "id key failed", "key put arrived"},
        {"key", {400, "ResourceNotFoundException"}, "id key failed", "id key put arrived"},
        {"put", {403, "expired"}, "id key put failed", "key put arrived"},
        {"put", {503, ""}, "id key put failed", "key put arrived"},
        {"put", {400, "InvalidArgumentException"}, "id key put refused", "put arrived"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.result);
        // An identity left by the case before would let this one skip its "id" step.
        store.DeleteAll();
        auto dispatcher = Make();
        const auto good = std::exchange(answers[each.step], each.answer);
        EXPECT_EQ(Send(dispatcher), each.result);
        answers[each.step] = good;
        EXPECT_EQ(Send(dispatcher), each.next);
    }
}

}  // namespace
}  // namespace grindle
