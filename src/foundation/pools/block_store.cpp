#include "foundation/pools/block_store.h"

#include <array>
#include <new>
#include <utility>

namespace grindle {
namespace {

constexpr size_t kStep = 32;       // sizes are rounded up to this
constexpr size_t kLargest = 4096;  // larger blocks go to the heap
// A thread that only frees what others made would otherwise keep more and more.
constexpr size_t kMostSpareBytes = 16 << 20;

// The spare blocks of one thread: for each size a chain through the blocks themselves.
class SpareBlocks {
  public:
    ~SpareBlocks() {
        for (Spare* chain : chains_) {
            while (chain) ::operator delete(std::exchange(chain, chain->next));
        }
        gone = true;
    }
    void* Take(size_t index) {
        Spare* block = chains_[index];
        if (block) {
            chains_[index] = block->next;
            bytes_ -= index * kStep;
        }
        return block;
    }
    void Keep(void* block, size_t index) {
        if (bytes_ >= kMostSpareBytes) return ::operator delete(block);
        chains_[index] = new (block) Spare{chains_[index]};
        bytes_ += index * kStep;
    }

    // Set once this thread's store has been destroyed: objects that end later use the heap.
    static thread_local bool gone;

  private:
    struct Spare {
        Spare* next;
    };
    std::array<Spare*, kLargest / kStep + 1> chains_{};
    size_t bytes_ = 0;
};
thread_local bool SpareBlocks::gone = false;

SpareBlocks& Spares() {
    static thread_local SpareBlocks spares;
    return spares;
}

// Under address checking every block is the heap's own, so that late use of one is found.
#ifdef __SANITIZE_ADDRESS__
constexpr bool kKeepsBlocks = false;
#else
constexpr bool kKeepsBlocks = true;
#endif

size_t IndexOf(size_t size) {
    return (size + kStep - 1) / kStep;
}

}  // namespace

void* BlockStore::Allocate(size_t size) {
    if (size > kLargest) return ::operator new(size);
    const size_t index = IndexOf(size ? size : 1);
    void* spare = !kKeepsBlocks || SpareBlocks::gone ? nullptr : Spares().Take(index);
    return spare ? spare : ::operator new(index* kStep);
}

void BlockStore::Free(void* block, size_t size) noexcept {
    if (!block) return;
    if (size > kLargest || !kKeepsBlocks || SpareBlocks::gone) {
        ::operator delete(block);
    } else {
        Spares().Keep(block, IndexOf(size ? size : 1));
    }
}

}  // namespace grindle
