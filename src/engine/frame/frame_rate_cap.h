#pragma once

#include <algorithm>
#include <chrono>
#include <thread>

namespace grindle {

// Keeps frames from coming faster than they should.
class FrameRateCap {
  public:
    // Waits after each frame until the next may begin.
    void Wait(int framesPerSecond) {
        // A display that is hardly faster sets the pace alone: with two clocks, frames would be
        // skipped now and then.
        constexpr std::chrono::milliseconds kHardly(1);
        const auto now = Clock::now();
        const Clock::time_point next =
            last_ + Clock::duration(std::chrono::seconds(1)) / framesPerSecond;
        if (next > now + kHardly) std::this_thread::sleep_until(next);
        last_ = next > now + kHardly ? next : now;
    }

  private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point last_;
};

}  // namespace grindle
