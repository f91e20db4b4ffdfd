#pragma once

#include <cstdint>

namespace grindle {

// The same numbers everywhere, for tests that compare a long calculation with known bits.
class Numbers {
  public:
    int Next(int range) {
        state_ = state_ * 1664525u + 1013904223u;
        return static_cast<int>(state_ >> 8) % range;
    }
    // A number from -range to range, the upper end excluded.
    int Around(int range) { return Next(2 * range) - range; }

  private:
    uint32_t state_ = 1;
};

// A hash of everything that was added, in order.
class Bits {
  public:
    void Add(int64_t value) { hash_ = (hash_ ^ static_cast<uint64_t>(value)) * 1099511628211u; }
    uint64_t Hash() const { return hash_; }

  private:
    uint64_t hash_ = 14695981039346656037u;
};

}  // namespace grindle
