/*
 * Runs coroutines on a scheduler driven frame by frame and reads the order of events from one log.
 * A fixture frame sets both clocks, steps the tasklets, writes a bar and then steps those waiting
 * for the end of the frame. Text before the first bar thus comes from starting or the first step,
 * while text after a bar may come from that frame's end or from the next frame's step.
 */
#include "foundation/routines/tasklets.h"

#include <gtest/gtest.h>

#include <string>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

struct Door : Waitable {
    bool open = false;
    bool Finished() const override { return open; }
};

struct Hold {
    std::string& log;
    explicit Hold(std::string& holdLog) : log(holdLog) {}
    ~Hold() { log += "freed "; }
};

class TaskletsTest : public testing::Test {
  protected:
    // Each frame takes a real second, and half a second of the game.
    void Frame() {
        ++frame;
        tasklets.BeginFrame(frame * 0.5, frame);
        tasklets.Step();
        log += "| ";
        tasklets.StepEndOfFrame();
    }
    std::string Frames(int count) {
        for (int i = 0; i < count; ++i) Frame();
        return std::exchange(log, {});
    }

    // Declared before the tasklets and so destroyed after them, since routines that die with the
    // scheduler may still write to it.
    std::string log;
    int frame = 0;
    Tasklets tasklets;
};

Routine WaitFor(std::string& log, Wait wait) {
    log += "begin ";
    co_await std::move(wait);
    log += "on ";
}

TEST_F(TaskletsTest, GoesOnWhenItsWaitIsOver) {
    const auto door = std::make_shared<Door>();
    // Starting runs a routine to its first wait, so "begin" comes before any frame. One second of
    // the game takes two frames of 0.5, but a real second takes only one. A wait of zero seconds
    // still lasts until the next step.
    const struct {
        const char* what;
        std::function<Wait()> wait;
        const char* expected;
    } cases[] = {
        {"a frame", [] { return NextFrame(); }, "begin on | | | | "},
        {"the end of this frame", [] { return EndOfFrame(); }, "begin | on | | | "},
        {"seconds of the game", [] { return Seconds{1}; }, "begin | on | | | "},
        {"real seconds", [] { return RealSeconds{1}; }, "begin on | | | | "},
        {"seconds as a match counts them", [] { return FixedNumber::One; }, "begin | on | | | "},
        {"no time at all", [] { return Seconds{0}; }, "begin on | | | | "},
        {"another routine, which ends in the second frame",
         [&] { return WaitFor(log, Seconds{1}); }, "begin begin | on on | | | "},
        {"something elsewhere", [&] { return door; }, "begin | | | | "},
    };
    for (const auto& [what, wait, expected] : cases) {
        Wait awaited = wait();
        tasklets.Start(WaitFor(log, std::move(awaited)), nullptr);
        EXPECT_EQ(Frames(4), expected) << what;
    }
    // Only the tasklet waiting for the door is left, and it goes on in the first step after the
    // door opens.
    door->open = true;
    EXPECT_EQ(Frames(2), "on | | ");
}

TEST_F(TaskletsTest, EndsFromInsideAndOutside) {
    TaskletPtr own;
    // The routine gets the pointer by reference because it is filled only when StartTasklet
    // returns, and reads it after its first wait. Stop does not cut the routine off at once: it
    // runs on to its next wait and is freed there.
    const auto stopItself = [](std::string& text, TaskletPtr& self) -> Routine {
        const Hold hold(text);
        co_await NextFrame();
        self->Stop();
        text += "stopped ";
        co_await NextFrame();
        text += "never ";
    };
    own = tasklets.StartTasklet(stopItself(log, own));
    EXPECT_EQ(Frames(2), "stopped freed | | ");
    EXPECT_TRUE(own->Finished());

    // The owner of a tasklet stops all of his own, with what they wait for.
    const auto nested = [](std::string& text) -> Routine {
        const Hold hold(text);
        co_await WaitFor(text, Seconds{9});
    };
    int owner = 0;
    const TaskletPtr stopped = tasklets.Start(nested(log), &owner);
    const TaskletPtr other = tasklets.Start(nested(log), nullptr);
    tasklets.StopAll(&owner);
    // Both inner routines have begun, but only the owner's tasklet has been freed.
    EXPECT_EQ(log, "begin begin freed ");
    EXPECT_TRUE(stopped->Finished());
    EXPECT_FALSE(other->Finished());
    tasklets.StopAllTasklets();
}

TEST_F(TaskletsTest, AFailureEndsItAndIsReported) {
    const auto fail = [](std::string& text) -> Routine {
        const Hold hold(text);
        co_await NextFrame();
        throw Error("no");
    };
    tasklets.Start(fail(log), nullptr);
    tasklets.Start(WaitFor(log, NextFrame()), nullptr);
    tasklets.onError = [&](std::exception_ptr) { log += "failed "; };
    // The hold is freed by the unwinding before the error is reported, and the other tasklet still
    // goes on in the same frame.
    EXPECT_EQ(Frames(2), "begin freed failed on | | ");
}

}  // namespace
}  // namespace grindle
