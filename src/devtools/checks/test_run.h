#pragma once

#include <functional>
#include <string>

#include "devtools/checks/test_fixture.h"
#include "foundation/core/live.h"
#include "protostore/json/game_web_service.h"

namespace grindle {

class GameConfigHandle;
struct DeviceFacts;

// One run of all tests that a service asks for, or that the program knows itself.
class TestRun : public Live {
  public:
    TestRun(HttpClient& http, GameConfigHandle& config, const DeviceFacts& device)
        : web_(http), config_(config), device_(device) {}

    // What is going on, for who waits.
    std::function<void(const std::string& text)> Tell = [](const std::string&) {};

    // Loads the tests from an address; those that the program knows are "local".
    Routine Load(std::string api);
    Routine Run();
    // Sends the result to where the fixture says.
    Routine Submit();
    // Why the last step came to nothing; empty when all is well.
    const std::string& Problem() const { return problem_; }

    bool IsWanted() const { return !fixture_.callbackUrl.empty(); }
    const TestFixtureResult& Result() const { return result_; }
    // The result, a line for each test.
    std::string Summary() const;
    // Tells the log how long each test took, and what it did to the memory.
    void LogDetails() const;

  private:
    static TestFixture GenerateLocalTestFixture();
    Routine RunWorld(const TestCase* test, TestCaseResult* result);
    // Runs a step and times it. False, with the reason as the test's output, when it throws.
    static bool Try(TestCaseResult& result, const std::function<void()>& step);

    GameWebService web_;
    GameConfigHandle& config_;
    const DeviceFacts& device_;
    TestFixture fixture_;
    TestFixtureResult result_;
    std::string problem_;
};

}  // namespace grindle
