#include "foundation/pools/block_store.h"

#include <gtest/gtest.h>

#include <set>
#include <thread>

namespace grindle {
namespace {

// Under address checking no block is kept.
#ifndef __SANITIZE_ADDRESS__

TEST(BlockStore, AFreedBlockServesTheNextOfItsSize) {
#ifdef __SANITIZE_ADDRESS__
    GTEST_SKIP() << "address checking watches every block by itself";
#endif
    void* first = BlockStore::Allocate(100);
    BlockStore::Free(first, 100);
    void* second = BlockStore::Allocate(97);
    EXPECT_EQ(first, second);
    BlockStore::Free(second, 97);
}

// A thread that only allocates must not need new memory for ever because another one only frees.
TEST(BlockStore, WhatOneThreadHasTooMuchServesTheOthers) {
    constexpr size_t kSize = 4000;
    std::set<void*> blocks;
    for (int round = 0; round < 50; ++round) {
        void* taken[1000];
        for (void*& block : taken) blocks.insert(block = BlockStore::Allocate(kSize));
        std::thread([&] {
            for (void* block : taken) BlockStore::Free(block, kSize);
        }).join();
    }
    EXPECT_LT(blocks.size(), 2000u);
}

#endif

TEST(BlockStore, BlocksMayCrossThreadsAndOutliveThem) {
    List<int> numbers;
    std::thread([&] { numbers.assign(200, 7); }).join();
    numbers.resize(5000, 7);  // frees the other thread's block here, and takes one from the heap
    EXPECT_EQ(numbers.back(), 7);
}

}  // namespace
}  // namespace grindle
