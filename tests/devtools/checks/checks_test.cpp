/*
 * Runs the developer checks through their public calls: a test run that is loaded, carried out and
 * submitted over a recorded HTTP client, a ranking of code by speed, and a UDP echo over real
 * loopback sockets. The first two consist of routines, which Play drives frame by frame on a
 * scheduler of its own. The UDP peers are observed only through the log they share.
 */
#include <gtest/gtest.h>

#include "app/config/config.h"
#include "devtools/checks/code_performance_tester.h"
#include "devtools/checks/test_run.h"
#include "devtools/checks/udp_test_peers.h"
#include "devtools/checks/world_test.h"
#include "engine/math/chance.h"
#include "engine/services/device_facts.h"
#include "foundation/http/recorded_http_client.h"
#include "foundation/platform/packed_resources.h"
#include "foundation/routines/tasklets.h"
#include "support/captured_log.h"
#include "support/wait_until.h"

namespace grindle {
namespace {

// Steps the routine until it finishes. The limit of 10,000 frames turns a routine that hangs into
// a failed expectation instead of a test run that never ends.
void Play(Routine routine) {
    Tasklets tasklets;
    const TaskletPtr task = tasklets.StartTasklet(std::move(routine));
    for (int i = 0; i < 10'000 && !task->Finished(); ++i) {
        tasklets.BeginFrame(0, 0);
        tasklets.Step();
    }
    EXPECT_TRUE(task->Finished());
}

TEST(TestRun, AnswersEveryCaseWhateverItAsksFor) {
    CapturedLog log(LogLevel::Error);
    const PackedResources resources;
    Config config(resources);
    const DeviceFacts device{.platform = "Linux"};
    RecordedHttpClient http;
    http.answer = [](const HttpRequest& request) {
        // The last three cases are bad on purpose: an unknown level, no kind of test, and null.
        // Each must still get an answer in its own place, so that the five results line up with
        // the five cases.
        const std::string fixture =
            R"({"testId":"7","callbackUrl":"http://farm/results","testCases":[
                {"testName":"world","worldSetup":{"level":"3v3-arena","seed":3252}},
                {"testName":"numbers","testFloat":true},
                {"testName":"nowhere","worldSetup":{"level":"atlantis"}},
                {"testName":"what"},null]})";
        // Only the submission carries a body, which tells it apart from the request for the
        // fixture.
        const std::string answer = request.body ? "{}" : fixture;
        return HttpReply{.status = 200, .body = {answer.begin(), answer.end()}};
    };
    TestRun run(http, config.Game, device);
    Play(run.Load("http://farm/fixture"));
    ASSERT_EQ(run.Problem(), "");
    Play(run.Run());
    Play(run.Submit());
    const auto& tests = run.Result().testCases;
    // An assertion, because the lines below index into the list.
    ASSERT_EQ(tests.size(), 5u);
    EXPECT_NE(tests[0]->output.find(':'), std::string::npos) << tests[0]->output;
    EXPECT_GT(tests[0]->msTaken, 0);
    EXPECT_EQ(tests[1]->output, "16.14272");
    EXPECT_EQ(tests[2]->output.find("ERROR: "), 0u) << tests[2]->output;
    EXPECT_EQ(tests[3]->output, "ERROR: UNKNOWN TEST TYPE");
    EXPECT_EQ(tests[4]->output, "ERROR: UNKNOWN TEST TYPE");
    // "world: " has seven characters, so the eighth is the first of that test's output.
    EXPECT_EQ(run.Summary().substr(0, 8), "world: " + tests[0]->output.substr(0, 1));
    const auto& sent = *http.requests.back().body;
    EXPECT_EQ(std::string(sent.begin(), sent.end()).find(R"({"testId":"7",)"), 0u)
        << std::string(sent.begin(), sent.end());

    // Without an answer function the client behaves as if offline.
    http.answer = nullptr;
    Play(run.Load("http://farm/fixture"));
    EXPECT_EQ(run.Problem(), "No network.");
    // The client still has no answer here, so "local" has to load without the network, and a
    // successful load has to clear the earlier problem.
    Play(run.Load("local"));
    EXPECT_EQ(run.Problem(), "");
}

TEST(CodePerformanceTester, ListsTheFastestFirst) {
    CodePerformanceTester tester;
    CharArrayPerformanceTester texts;
    texts.RegisterAllTests(tester);
    // Only one of the registered tests is run, as its result is read from DummyResult afterwards.
    for (auto& test : tester.Tests) {
        if (test.Name == "NewStrReplace.ToString") test.TestCallback(0);
    }
    EXPECT_EQ(texts.DummyResult, "Hey, HELLO A LONGER VERSION OF VALUE!\n[yolo] for sure");
    tester.Tests.clear();
    tester.AddTest("slow", [](int) { std::this_thread::sleep_for(std::chrono::milliseconds(3)); });
    tester.AddTest("fast", [](int) {});
    // One call of "slow" sleeps 3 ms, longer than the time a test gets. It is added first and the
    // sequence is then shuffled, so the order in the result has to come from the measured speed.
    tester.MillisecondsPerTest = 2;
    Chance chance(7);
    tester.RandomiseTestSequence(chance);
    Play(tester.TestRunTask());
    const std::string result = tester.GetResult();
    EXPECT_LT(result.find("fast:\t"), result.find("slow:\t1.\n")) << result;
}

TEST(UdpTest, TheServerSendsBackWhatTheClientSends) {
    UdpTestLog log;
    // Packets arrive some time after they are sent, so the log is polled until the text turns up
    // rather than read once.
    const auto saw = [&](const std::string& text) {
        return WaitUntil([&] {
            for (const std::string& line : log.Last(100)) {
                if (line.find(text) != line.npos) return true;
            }
            return false;
        });
    };
    // Port 0 lets the system choose a free one; the client asks the server which it was.
    UdpTestServer server(log, 0);
    for (const bool connect : {true, false}) {
        // Otherwise lines of the first round would satisfy the expectations of the second.
        log.Clear();
        UdpTestClient client(log, "127.0.0.1", server.Address().Port(), connect);
        client.Send("HELLO");
        EXPECT_TRUE(saw("[Server] Received 5 bytes [48,45,4C,4C,4F] from 127.0.0.1:"));
        EXPECT_TRUE(saw("[Client] Received 5 bytes [48,45,4C,4C,4F] from 127.0.0.1:"));
        client.SendBytes(12);
        EXPECT_TRUE(saw("[Client] Received 12 bytes ["));
        // An empty datagram is a valid message in UDP and must not be taken for the end of the
        // connection.
        client.SendBytes(0);
        EXPECT_TRUE(saw("[Client] Received 0 bytes []"));
    }
    // The client is destroyed at the end of each round, and that has to be the last thing logged.
    EXPECT_EQ(log.Last(1)[0], "[Client] closed.");
}

}  // namespace
}  // namespace grindle
