#include "foundation/platform/clock.h"

namespace grindle {
namespace {

class DeviceClock : public Clock {
  public:
    UtcTime UtcNow() const override {
        return std::chrono::floor<Ticks>(std::chrono::system_clock::now());
    }
    SteadyTime SteadyNow() const override { return std::chrono::steady_clock::now(); }
};

}  // namespace

const Clock& SystemClock() {
    static const DeviceClock clock;
    return clock;
}

}  // namespace grindle
