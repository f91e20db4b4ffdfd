/*
 * Counts how often each registered callback can be called within a fixed span of time, and ranks
 * the callbacks by that count. Tests are added first, may then be shuffled, and run in a routine
 * that gives a frame back after each; the text is made last, from the counts left in the rows. The
 * second class registers tests that do text work with ordinary strings and with a shared character
 * buffer.
 */
#include "devtools/checks/code_performance_tester.h"

#include <algorithm>
#include <chrono>

#include "engine/math/chance.h"
#include "foundation/logging/log_value.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"

namespace grindle {
namespace {

const std::string kText = "Hey, [key1] [keylonger2][key3]\n[yolo] for sure";
const Replacements kValues{
    {"key1", "HELLO"}, {"keylonger2", "A LONGER VERSION OF VALUE"}, {"key3", "!"}};

// The reference leads to a shared buffer, so a caller has to take what it needs before the buffer
// is used again.
CharArray& Replaced() {
    return WriteReplaced(CharArray::CleanShared(), kText, kValues);
}

}  // namespace

void CodePerformanceTester::RandomiseTestSequence(Chance& chance) {
    const int count = static_cast<int>(Tests.size());
    for (int i = count - 1; i >= 0 && count > 1; --i) {
        TestRow test = std::move(Tests[static_cast<size_t>(i)]);
        Tests.erase(Tests.begin() + i);
        // One row is out at this moment, so count - 1 is the size of the rest, and even that index
        // is valid: it means the end.
        Tests.insert(Tests.begin() + chance.Range(0, count - 1), std::move(test));
    }
}

Routine CodePerformanceTester::TestRunTask(Callback onBeforeTest, Callback onAfterTest) {
    using Clock = std::chrono::steady_clock;
    co_await NextFrame{};
    for (TestRow& test : Tests) {
        test.ResultNumCalls = 0;
        if (onBeforeTest) onBeforeTest(test);
        // The clock is read before each call, so a test can overrun its time by the length of its
        // last call. With the default of 500 ms the frame stands still for at least that long.
        const auto end = Clock::now() + std::chrono::milliseconds(MillisecondsPerTest);
        while (Clock::now() < end) test.TestCallback(test.ResultNumCalls++);
        if (onAfterTest) onAfterTest(test);
        co_await NextFrame{};
    }
}

std::string CodePerformanceTester::GetResult() {
    // This sorts the rows themselves, so a later run starts in the order of the last ranking
    // unless the tests are mixed again.
    std::ranges::sort(Tests, std::greater(), &TestRow::ResultNumCalls);
    std::string text = "Code performance test results by iterations... (higher is better)\n";
    for (const TestRow& test : Tests) {
        text += test.Name + ":\t" + AddCommasToInt(test.ResultNumCalls) + ".\n";
    }
    return text;
}

// The callbacks keep a pointer to this object, which must therefore live until the tests have run.
void CharArrayPerformanceTester::RegisterAllTests(CodePerformanceTester& tester) {
    constexpr float kStep = 12.34f;
    Replaced();  // the buffer has its size then
    tester.AddTest("OldStrReplace",
                   [this](int) { DummyResult = QZLang::ReplaceString(kText, kValues); });
    tester.AddTest("NewStrReplace", [this](int) { DummySize = Replaced().Length(); });
    tester.AddTest("NewStrReplace.ToString", [this](int) { DummyResult = Replaced().ToString(); });
    // The iteration makes the number differ from call to call: 0, then 12.34, then 24.68.
    tester.AddTest("OldStrAddFloat", [this](int i) {
        DummyResult = std::string() + LogValue(static_cast<float>(i) * kStep).ToString();
    });
    tester.AddTest("NewStrAddFloat", [this](int i) {
        DummySize = CharArray::CleanShared().WriteRaw(static_cast<float>(i) * kStep).Length();
    });
    tester.AddTest("OldStrAddInt",
                   [this](int i) { DummyResult = std::string() + std::to_string(i); });
    tester.AddTest("NewStrAddInt",
                   [this](int i) { DummySize = CharArray::CleanShared().Write(i).Length(); });
}

}  // namespace grindle
