#pragma once

#include <bit>
#include <cstdint>

namespace grindle {

// Small sets of layers or teams: bit n of an int stands for member n. Beyond 31 the members start
// again from 0.
struct BitMaskUtils {
    template <class... Members>
    static constexpr int GetMask(Members... members) {
        return static_cast<int>(((1u << (static_cast<uint32_t>(members) & 31)) | ...));
    }
    template <class Member>
    static constexpr bool Contains(int mask, Member member) {
        return (mask & GetMask(member)) != 0;
    }
    // The lowest member of a set, or -1 of an empty one.
    static constexpr int FindFirstBitIndex(int mask) {
        return mask == 0 ? -1 : std::countr_zero(static_cast<uint32_t>(mask));
    }
};

}  // namespace grindle
