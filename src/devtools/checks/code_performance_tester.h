#pragma once

#include <functional>
#include <string>
#include <vector>

#include "foundation/routines/routine.h"

namespace grindle {

class Chance;

// Compares pieces of code on the device that the program runs on: each is called as often as it can
// be in the same time.
class CodePerformanceTester {
  public:
    struct TestRow {
        std::string Name;
        std::function<void(int iteration)> TestCallback;
        int ResultNumCalls = 0;
    };
    std::vector<TestRow> Tests;
    int MillisecondsPerTest = 500;

    void AddTest(std::string name, std::function<void(int iteration)> action) {
        Tests.push_back({std::move(name), std::move(action)});
    }
    // Mixes the tests: the one that comes first may have it harder.
    void RandomiseTestSequence(Chance& chance);
    // Runs one test in a frame, which takes as long.
    using Callback = std::function<void(const TestRow& test)>;
    Routine TestRunTask(Callback onBeforeTest = {}, Callback onAfterTest = {});
    // A line for each test, the best first.
    std::string GetResult();
};

// Texts of ordinary strings against those that are built in a buffer. It keeps what the tests make.
class CharArrayPerformanceTester {
  public:
    void RegisterAllTests(CodePerformanceTester& tester);

    std::string DummyResult;
    size_t DummySize = 0;
};

}  // namespace grindle
