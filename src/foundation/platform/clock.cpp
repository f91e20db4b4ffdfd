/*
 * Reads the three clocks of the operating system behind the Clock interface and hands out one
 * shared instance.
 */
#include "foundation/platform/clock.h"

#include <ctime>

namespace grindle {
namespace {

class DeviceClock : public Clock {
  public:
    UtcTime UtcNow() const override {
        return std::chrono::floor<Ticks>(std::chrono::system_clock::now());
    }
    SteadyTime SteadyNow() const override { return std::chrono::steady_clock::now(); }
    Ticks SinceBoot() const override {
        // Starting from zero means that a failed call yields 0.
        timespec time{};
        clock_gettime(CLOCK_BOOTTIME, &time);
        return std::chrono::seconds(time.tv_sec) +
               std::chrono::floor<Ticks>(std::chrono::nanoseconds(time.tv_nsec));
    }
};

}  // namespace

const Clock& SystemClock() {
    // Built on first use, once even with several threads.
    static const DeviceClock clock;
    return clock;
}

}  // namespace grindle
