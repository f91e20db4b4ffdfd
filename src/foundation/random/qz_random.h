#pragma once

#include <array>
#include <cstdint>
#include <cstdlib>

namespace grindle {

// A small repeatable source of chance: the same seed gives the same numbers on every device, so
// what is drawn from it need not be sent.
class QZRandom {
  public:
    explicit QZRandom(int seed = 1) { SetSeed(seed); }
    explicit QZRandom(std::array<int, 2> state) : state_(state) {}

    void SetSeed(int seed) {
        if (seed == 0) seed = 1;
        state_ = {seed, Wrapped(int64_t{seed} * 5431 + 4397)};
        GetNext();
    }
    std::array<int, 2> State() const { return state_; }

    // The next number is not negative, but for the smallest one, which has no positive counterpart.
    int GetNext() {
        state_ = {Step(state_[0], 36969), Step(state_[1], 18000)};
        const uint32_t next =
            static_cast<uint32_t>(state_[1]) + (static_cast<uint32_t>(state_[0]) << 16);
        return static_cast<int>(static_cast<int>(next) < 0 ? 0 - next : next);
    }
    // A number from min up to, not including, max; a max below min counts as far above it.
    int Range(int min, int max) {
        if (min == max) return min;
        return Wrapped(min + std::abs(GetNext() % (int64_t{max} - min)));
    }

  private:
    static int Wrapped(int64_t value) { return static_cast<int>(value); }
    static int Step(int word, int factor) {
        return Wrapped(int64_t{word & 65535} * factor + (word >> 16));
    }

    std::array<int, 2> state_;
};

}  // namespace grindle
