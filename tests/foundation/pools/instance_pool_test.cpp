/*
 * Checks that a pool hands out spares in the order of their return, calls the sleep and awake
 * hooks, and empties containers while keeping their memory.
 */
#include "foundation/pools/instance_pool.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace grindle {
namespace {

struct Sleeper {
    void OnPoolSleep() { log += "sleep "; }
    void OnPoolAwake() { log += "awake "; }
    std::string log;
};

TEST(InstancePool, HandsOutTheSpareThatWaitedLongest) {
    InstancePool<Sleeper> pool;
    auto first = pool.GetOrCreate();
    auto second = pool.GetOrCreate();
    const Sleeper* oldest = first.get();
    pool.Return(std::move(first));
    pool.Return(std::move(second));
    pool.Return(nullptr);
    const auto again = pool.GetOrCreate();
    EXPECT_EQ(again.get(), oldest);
    EXPECT_EQ(again->log, "sleep awake ");
}

TEST(InstancePool, EmptiesContainersAndKeepsNoMoreThanItsShare) {
    using Numbers = std::vector<int>;
    InstancePool<Numbers> pool;
    // The <= returns one container more than the pool may hold. After kMaxInstances spares are
    // taken out again, the pool must be empty, so the last GetOrCreate makes a new vector, which
    // shows in its capacity of 0.
    for (size_t i = 0; i <= InstancePool<Numbers>::kMaxInstances; ++i) {
        pool.Return(std::make_unique<Numbers>(50, 1));
    }
    for (size_t i = 0; i < InstancePool<Numbers>::kMaxInstances; ++i) {
        const auto spare = pool.GetOrCreate();
        EXPECT_TRUE(spare->empty());
        EXPECT_GE(spare->capacity(), 50u);
    }
    EXPECT_EQ(pool.GetOrCreate()->capacity(), 0u);
}

}  // namespace
}  // namespace grindle
