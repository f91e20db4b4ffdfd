#include "engine/services/memory_use.h"

#include <malloc.h>
#include <unistd.h>

#include <fstream>

namespace grindle {

MemoryUse ReadMemoryUse() {
    const struct mallinfo2 heap = mallinfo2();
    int64_t pages = 0;
    std::ifstream statm("/proc/self/statm");
    statm >> pages >> pages;  // all that is mapped, then what is held
    return {.used = static_cast<int64_t>(heap.uordblks + heap.hblkhd),
            .reserved = pages * sysconf(_SC_PAGESIZE)};
}

}  // namespace grindle
