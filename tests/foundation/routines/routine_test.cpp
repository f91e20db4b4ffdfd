/*
 * Follows a coroutine to each of its ends: running out, throwing, and being destroyed while it
 * waits. Hold logs when it is made and destroyed, which shows how long the body's locals live.
 */
#include "foundation/routines/routine.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

namespace grindle {
namespace {

struct Hold {
    explicit Hold(std::string& holdLog) : log(holdLog) { log += "take "; }
    ~Hold() { log += "give "; }
    std::string& log;
};

Routine Work(std::string& log, bool fail) {
    const Hold hold(log);
    co_await FixedNumber::Two;
    log += "work ";
    if (fail) throw std::runtime_error("work");
    co_await NextFrame{};
}

TEST(Routine, EndsByItselfByAnExceptionOrByItsOwner) {
    std::string log;
    {
        const Routine done = Work(log, false);
        // Making the routine runs none of its body; that begins with the first Step.
        EXPECT_EQ(log, "");
        EXPECT_TRUE(done.Step());
        EXPECT_EQ(std::get<FixedNumber>(done.Waiting().wait), FixedNumber::Two);
        EXPECT_TRUE(done.Step());
        EXPECT_FALSE(done.Step());
        EXPECT_FALSE(done.Step());
        EXPECT_EQ(log, "take work give ");
        const Routine failing = Work(log, true);
        failing.Step();
        EXPECT_THROW(failing.Step(), std::runtime_error);
        EXPECT_TRUE(failing.Done());
        const Routine stopped = Work(log, false);
        stopped.Step();
        // The two routines above have already given up their holds, so the one "give" after the
        // block comes from the routine destroyed at its wait.
        log.clear();
    }
    EXPECT_EQ(log, "give ");
}

}  // namespace
}  // namespace grindle
