/*
 * Runs the tests of a fixture one after another and gathers the output, time and memory of each in
 * a result that can be sent back. Load has to come first, as it sets the fixture; Run starts a new
 * result, which Submit, Summary and LogDetails then read. Load and Submit report failure through
 * problem_, whereas a test that throws keeps the error as its own output and the next one follows.
 */
#include "devtools/checks/test_run.h"

#include <malloc.h>

#include "app/config/game_config_handle.h"
#include "devtools/checks/test_memory.h"
#include "devtools/checks/world_test.h"
#include "engine/services/device_facts.h"
#include "foundation/logging/logger.h"

namespace grindle {

// Makes three tests on the same level that differ in their seed, named "lvl1" to "lvl3".
TestFixture TestRun::GenerateLocalTestFixture() {
    TestFixture fixture;
    fixture.testId = "localTest";
    int number = 0;
    for (const int seed : {3252, 23421, 1231}) {
        TestCase& test = *fixture.testCases.emplace_back(TestCase());
        test.testName = "lvl" + std::to_string(++number);
        test.worldSetup.Make().level = "3v3-arena";
        test.worldSetup->seed = seed;
    }
    return fixture;
}

// The address is taken by value, because the routine goes on after the caller's string may be
// gone.
Routine TestRun::Load(std::string api) {
    problem_.clear();
    if (api.empty() || api == "local") {
        fixture_ = GenerateLocalTestFixture();
        co_return;
    }
    const auto request = std::make_shared<GameWebService::Request>(api);
    co_await web_.SendRequest(request);
    try {
        // An error that the response carries is thrown here, so that it reaches problem_ by the
        // same way as an Error raised while the answer is read.
        if (request->HasResponseError()) throw Error(request->responseError);
        fixture_ = *request->GetDeserializedResponse<TestFixture>();
        for (auto& test : fixture_.testCases) test.Make();  // a missing one is a test of no kind
    } catch (const Error& error) {
        problem_ = error.what();
    }
}

Routine TestRun::Run() {
    // A retry runs on the same object, so what an earlier run left has to go.
    result_ = {};
    result_.testId = fixture_.testId;
    result_.device = device_.model;
    result_.platform = device_.platform;
    result_.os = device_.operatingSystem;
    const size_t count = fixture_.testCases.size();
    for (size_t i = 0; i < count; ++i) {
        const TestCase* test = fixture_.testCases[i].Get();
        Tell("Testing " + std::to_string(i + 1) + " of " + std::to_string(count) + ": \"" +
             test->testName + "\"...");
        TestCaseResult* result = result_.testCases.emplace_back(TestCaseResult()).Get();
        result->testName = test->testName;
        malloc_trim(0);  // memory that nobody uses any more is none of this test's
        co_await NextFrame{};
        result->memAtStart = CaptureMemory();
        // A test that has both a world and the float flag runs as a world only.
        if (test->worldSetup) {
            co_await RunWorld(test, result);
        } else if (test->testFloat) {
            Try(*result, [&] { result->output = RunFloatTest(); });
            Logger::Log("Float output: " + result->output);
        } else {
            result->output = "ERROR: UNKNOWN TEST TYPE";
        }
        result->memAtEnd = CaptureMemory();
        malloc_trim(0);
        co_await NextFrame{};
    }
}

// Plays one world to its end, a step in each frame, so that the screen stays alive. Making the
// world is timed and guarded like the steps; the waits between frames are not counted.
Routine TestRun::RunWorld(const TestCase* test, TestCaseResult* result) {
    std::unique_ptr<WorldTest> world;
    if (!Try(*result, [&] { world = std::make_unique<WorldTest>(*test, config_.Cache()); })) {
        co_return;
    }
    for (bool goesOn = true; goesOn;) {
        co_await NextFrame{};
        // Try has already put the error into the output, and leaving here keeps the last lines
        // from writing over it.
        if (!Try(*result, [&] { goesOn = world->Step(); })) co_return;
    }
    result->output = world->Output();
    Logger::Info("AutomatedTest: RESULT [" + test->testName + "] [" + result->output + "]");
}

// Adds the step's time to what the test has taken so far: steps of 3 ms and 4 ms make 7 ms. A step
// that throws is counted as well. Exceptions that do not derive from std::exception pass through.
bool TestRun::Try(TestCaseResult& result, const std::function<void()>& step) {
    const auto start = std::chrono::steady_clock::now();
    const auto stop = [&] {
        const std::chrono::duration<double, std::milli> taken =
            std::chrono::steady_clock::now() - start;
        result.msTaken += taken.count();
    };
    try {
        step();
        stop();
        return true;
    } catch (const std::exception& error) {
        stop();
        result.output = std::string("ERROR: ") + error.what();
        return false;
    }
}

Routine TestRun::Submit() {
    problem_.clear();
    const auto request = std::make_shared<GameWebService::Request>(fixture_.callbackUrl, &result_);
    // The body is logged before it is sent, so the result can be read from the log even if sending
    // fails.
    Logger::Log(*request->body);
    co_await web_.SendRequest(request);
    if (request->HasResponseError()) problem_ = request->responseError;
}

std::string TestRun::Summary() const {
    std::string text;
    for (const auto& test : result_.testCases) {
        // The text is empty only before the first test, so line breaks stand between the lines and
        // not at the end.
        text += (text.empty() ? "" : "\n") + test->testName + ": " + test->output;
    }
    return text;
}

void TestRun::LogDetails() const {
    for (const auto& test : result_.testCases) {
        Logger::Log(test->testName + " took " + LogValue(test->msTaken).ToString() + "ms");
        Logger::Log("Memory before:\n" + DescribeMemory(*test->memAtStart));
        Logger::Log("Memory after:\n" + DescribeMemory(*test->memAtEnd));
        Logger::Log("Memory difference:\n" +
                    DescribeMemory(Difference(*test->memAtStart, *test->memAtEnd)));
    }
}

}  // namespace grindle
