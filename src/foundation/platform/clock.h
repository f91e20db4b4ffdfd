#pragma once

#include <chrono>

namespace grindle {

// Time in steps of 100 nanoseconds, the scale of stored dates and file numbers.
using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
using UtcTime = std::chrono::sys_time<Ticks>;
using SteadyTime = std::chrono::steady_clock::time_point;

// The time of the device. Whoever reads the time takes a Clock, so that tests can set it.
class Clock {
  public:
    virtual ~Clock() = default;
    // The date; it jumps when somebody sets the device's clock.
    virtual UtcTime UtcNow() const = 0;
    // The time for measuring how long something takes; it never jumps.
    virtual SteadyTime SteadyNow() const = 0;
    // How long the device has been on, its sleep included. Nobody can set that.
    virtual Ticks SinceBoot() const = 0;
};

const Clock& SystemClock();

}  // namespace grindle
