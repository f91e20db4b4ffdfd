#pragma once

#include <cstddef>
#include <vector>

namespace grindle {

// Memory for the many small, short-lived things of a match: effects, projectiles, routine frames.
// Freed blocks are kept by size for the next of their kind, one store a thread, so steady play asks
// nothing of the general heap. A block may be freed on another thread than it came from.
class BlockStore {
  public:
    static void* Allocate(size_t size);
    static void Free(void* block, size_t size) noexcept;
};

// Base of classes whose objects live in the block store.
struct InBlockStore {
    static void* operator new(size_t size) { return BlockStore::Allocate(size); }
    static void operator delete(void* block, size_t size) noexcept {
        BlockStore::Free(block, size);
    }
};

template <class T>
struct BlockAllocator {
    using value_type = T;
    BlockAllocator() = default;
    template <class U>
    BlockAllocator(const BlockAllocator<U>&) {}  // NOLINT: made to convert
    T* allocate(size_t count) { return static_cast<T*>(BlockStore::Allocate(count * sizeof(T))); }
    void deallocate(T* block, size_t count) noexcept { BlockStore::Free(block, count * sizeof(T)); }
    template <class U>
    bool operator==(const BlockAllocator<U>&) const {
        return true;
    }
};

// The list of the simulation, whose memory comes from the block store.
template <class T>
using List = std::vector<T, BlockAllocator<T>>;

}  // namespace grindle
