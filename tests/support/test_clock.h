#pragma once

#include "foundation/platform/clock.h"

namespace grindle {

// A clock that stands still until the test moves it.
struct TestClock : Clock {
    UtcTime UtcNow() const override {
        return UtcTime(std::chrono::seconds(1'700'000'000)) + passed + setAhead;
    }
    SteadyTime SteadyNow() const override { return SteadyTime(passed); }
    Ticks SinceBoot() const override { return passed - bootedAt; }

    Ticks passed{0};
    Ticks setAhead{0};  // the date, by somebody
    Ticks bootedAt{0};
};

}  // namespace grindle
