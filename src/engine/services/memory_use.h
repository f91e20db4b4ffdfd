#pragma once

#include <cstdint>

namespace grindle {

// How much memory the program has asked for and uses, and how much the system holds for it; in
// bytes.
struct MemoryUse {
    int64_t used = 0;
    int64_t reserved = 0;
};

MemoryUse ReadMemoryUse();

}  // namespace grindle
