/*
 * Checks the order in which a runner plays queued coroutines. Each test queues sequences that
 * write their steps into one string, and Frames adds a bar after each frame, so the string shows
 * which step fell into which frame. Nothing plays before Activate gives the runner its tasklets.
 */
#include "scenekit/routines/sequence_runner.h"

#include <gtest/gtest.h>

#include <string>

namespace grindle {
namespace {

class SequenceRunnerTest : public testing::Test {
  protected:
    // A sequence that notes each step and waits a frame after it.
    auto Steps() {
        // Play is a static function with parameters, not a coroutine lambda: a coroutine keeps
        // copies of its parameters, while captures would end with the lambda object.
        return [this](std::string name, int steps) -> Routine { return Play(this, name, steps); };
    }
    static Routine Play(SequenceRunnerTest* test, std::string name, int steps) {
        for (int i = 1; i <= steps; ++i) {
            test->played += name + std::to_string(i) + " ";
            co_await NextFrame();
        }
    }
    // What was played in so many frames, each of half a second.
    std::string Frames(int count) {
        for (int i = 0; i < count; ++i) {
            seconds += 0.5;
            tasklets.BeginFrame(seconds, seconds);
            tasklets.Step();
            played += "| ";
        }
        return std::exchange(played, {});
    }

    std::string played;
    double seconds = 0;
    Tasklets tasklets;
    SequenceRunner runner;
};

TEST_F(SequenceRunnerTest, PlaysOneAfterTheOther) {
    EXPECT_FALSE(runner.HasAnythingToDo());
    runner.QueueAppend(Steps(), std::string("a"), 2);
    runner.QueueAppend(Steps(), std::string("b"), 1);
    EXPECT_TRUE(runner.HasAnythingToDo());
    runner.Activate(tasklets);
    runner.QueuePrepend(Steps(), std::string("c"), 1);
    // The first step runs at activation, hence a1 and a2 before the first bar. A sequence needs
    // one more frame to end, and the next begins in the frame after that.
    EXPECT_EQ(Frames(6), "a1 a2 | | c1 | | b1 | | ");
    EXPECT_FALSE(runner.HasAnythingToDo());
}

TEST_F(SequenceRunnerTest, JoinedOnesGoOnBesideTheNext) {
    runner.QueueJoin(Steps(), 1, std::string("a"), 5);
    runner.QueueAppend(Steps(), std::string("b"), 1);
    runner.Activate(tasklets);
    EXPECT_EQ(Frames(4), "a1 a2 | a3 | b1 a4 | a5 | ");
}

TEST_F(SequenceRunnerTest, PausesSkipsAndClears) {
    runner.Activate(tasklets);
    runner.QueueAppend(Steps(), std::string("a"), 9);
    EXPECT_EQ(Frames(2), "a1 | a2 | ");
    runner.Pause(true);
    EXPECT_EQ(Frames(2), "| | ");
    runner.Pause(false);
    runner.Skip();
    runner.QueueAppend(Steps(), std::string("b"), 9);
    runner.QueueAppend(Steps(), std::string("c"), 9);
    // The skip also holds for what is queued later: a and b give way after one further step,
    // though nine were asked for. Clear ends this, so d plays both of its steps.
    EXPECT_EQ(Frames(3), "a3 | b1 | c1 | ");
    runner.Clear();
    runner.QueueAppend(Steps(), std::string("d"), 2);
    EXPECT_EQ(Frames(2), "d1 | d2 | ");
}

}  // namespace
}  // namespace grindle
