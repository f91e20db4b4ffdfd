#include "support/heap_calls.h"

#include <cstdlib>
#include <new>

static thread_local int heapCalls = 0;

#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)

void* operator new(size_t size) {
    constexpr size_t kSlab = 16 * 1024;  // of the block store, for many small blocks
    heapCalls += size != kSlab;
    if (void* block = std::malloc(size)) return block;
    throw std::bad_alloc();
}
void operator delete(void* block) noexcept {
    std::free(block);
}
void operator delete(void* block, size_t) noexcept {
    std::free(block);
}

#endif

namespace grindle {

int HeapCalls() {
    return heapCalls;
}

}  // namespace grindle
