#include "foundation/pools/block_store.h"

#include <array>
#include <cstring>
#include <mutex>
#include <new>
#include <utility>

namespace grindle {
namespace {

constexpr size_t kStep = 32;         // sizes are rounded up to this
constexpr size_t kLargest = 4096;    // larger blocks go to the heap
constexpr size_t kSlab = 16 * 1024;  // what is asked of the heap at a time
// The most that a thread keeps of one size. A thread that only frees what others made would
// otherwise keep more and more, while the others ask for new memory.
constexpr size_t kMostSpareBytes = 1 << 20;

// A block that nobody uses, linked through its own memory.
struct Spare {
    Spare* next;
    // Only the first block of a chain that a thread gave away has these two:
    size_t count;
    Spare* nextChain;
};
static_assert(sizeof(Spare) <= kStep);

struct Chain {
    Spare* first = nullptr;
    size_t count = 0;
};
constexpr size_t kSizes = kLargest / kStep + 1;

// Rare steps are kept out of line, so that taking and keeping a block stay short.

// The spare blocks that threads gave away, for all to take.
class SharedSpares {
  public:
    [[gnu::noinline]] void Give(Chain& chain, size_t index) {
        chain.first->count = chain.count;
        const std::lock_guard lock(mutex_);
        chain.first->nextChain = std::exchange(chains_[index], chain.first);
        chain = {};
    }
    Chain Take(size_t index) {
        const std::lock_guard lock(mutex_);
        Spare* first = chains_[index];
        if (!first) return {};
        chains_[index] = first->nextChain;
        return {first, first->count};
    }

  private:
    std::mutex mutex_;
    std::array<Spare*, kSizes> chains_{};
};
constinit SharedSpares shared;

Chain CutSlab(size_t index) {
    const size_t size = index * kStep;
    Chain chain;
    char* slab = static_cast<char*>(::operator new(kSlab));
    for (char* block = slab + kSlab / size * size; block != slab; ++chain.count) {
        block -= size;
        chain.first = new (block) Spare{chain.first, 0, nullptr};
    }
    return chain;
}

class ThreadSpares {
  public:
    ThreadSpares() = default;
    ThreadSpares(const ThreadSpares&) = delete;
    ~ThreadSpares() {
        for (size_t index = 0; index < kSizes; ++index) {
            if (chains_[index].first) shared.Give(chains_[index], index);
        }
        gone = true;
    }
    void* Take(size_t index) {
        Chain& chain = chains_[index];
        if (!chain.first) Refill(chain, index);
        --chain.count;
        Spare* taken = std::exchange(chain.first, chain.first->next);
        __builtin_prefetch(chain.first);  // whoever takes one block will take more
        return taken;
    }
    void Keep(void* block, size_t index) {
        Chain& chain = chains_[index];
        if (chain.count * index * kStep >= kMostSpareBytes) shared.Give(chain, index);
        chain.first = new (block) Spare{chain.first, 0, nullptr};
        ++chain.count;
    }

    // Whether this thread's store has ended. Objects that end later still bring their blocks.
    static thread_local bool gone;

  private:
    [[gnu::noinline]] static void Refill(Chain& chain, size_t index) {
        chain = shared.Take(index);
        if (!chain.first) chain = CutSlab(index);
    }

    std::array<Chain, kSizes> chains_;
};
thread_local bool ThreadSpares::gone = false;

ThreadSpares& Spares() {
    static thread_local ThreadSpares spares;
    return spares;
}
[[gnu::noinline]] void* TakeLate(size_t index) {
    return ThreadSpares().Take(index);
}
[[gnu::noinline]] void KeepLate(void* block, size_t index) {
    ThreadSpares().Keep(block, index);
}

// Under address checking every block is the heap's own, so that late use of one is found.
#ifdef __SANITIZE_ADDRESS__
constexpr bool kKeepsBlocks = false;
#else
constexpr bool kKeepsBlocks = true;
#endif

// Without address checking, in development, whoever uses a freed block finds nonsense in it.
#ifdef NDEBUG
constexpr bool kOverwritesFreed = false;
#else
constexpr bool kOverwritesFreed = true;
#endif

size_t IndexOf(size_t size) {
    return (size + kStep - 1) / kStep;
}

}  // namespace

void* BlockStore::Allocate(size_t size) {
    if (size > kLargest || !kKeepsBlocks) return ::operator new(size);
    const size_t index = IndexOf(size ? size : 1);
    return ThreadSpares::gone ? TakeLate(index) : Spares().Take(index);
}

void BlockStore::Free(void* block, size_t size) noexcept {
    if (!block) return;
    if (size > kLargest || !kKeepsBlocks) return ::operator delete(block);
    if (kOverwritesFreed) std::memset(block, 0xDD, size);
    const size_t index = IndexOf(size ? size : 1);
    ThreadSpares::gone ? KeepLate(block, index) : Spares().Keep(block, index);
}

}  // namespace grindle
