#include "foundation/pools/block_store.h"

#include <gtest/gtest.h>

#include <thread>

namespace grindle {
namespace {

TEST(BlockStore, AFreedBlockServesTheNextOfItsSize) {
    void* first = BlockStore::Allocate(100);
    BlockStore::Free(first, 100);
    void* second = BlockStore::Allocate(97);
    EXPECT_EQ(first, second);
    BlockStore::Free(second, 97);
}

TEST(BlockStore, BlocksMayCrossThreadsAndOutliveThem) {
    List<int> numbers;
    std::thread([&] { numbers.assign(200, 7); }).join();
    numbers.resize(5000, 7);  // frees the other thread's block here, and takes one from the heap
    EXPECT_EQ(numbers.back(), 7);
}

}  // namespace
}  // namespace grindle
