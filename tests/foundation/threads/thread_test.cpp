/*
 * Checks that a thread is stopped and joined by its destructor, and that an exception leaving it
 * is kept for others to take.
 */
#include "foundation/threads/thread.h"

#include <gtest/gtest.h>

#include <condition_variable>
#include <mutex>
#include <stdexcept>

namespace grindle {
namespace {

TEST(Thread, IsAskedToStopAndAwaitedByItsDestructor) {
    bool ended = false;
    {
        const Thread thread([&](const std::stop_token& stop) {
            std::mutex mutex;
            std::condition_variable_any wake;
            std::unique_lock lock(mutex);
            // The condition never holds, so only the stop request ends this wait.
            wake.wait(lock, stop, [] { return false; });
            ended = true;
        });
    }
    EXPECT_TRUE(ended);
}

TEST(Thread, LeavesItsFirstUncaughtExceptionToTheMainThread) {
    for (const char* text : {"first", "second"}) {
        Thread thread([=](const std::stop_token&) { throw std::runtime_error(text); });
        // Joined before the next one starts, so it is certain which exception came first.
        thread.Join();
    }
    try {
        std::rethrow_exception(TakeThreadException());
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "first");
    }
    EXPECT_FALSE(TakeThreadException());
}

}  // namespace
}  // namespace grindle
