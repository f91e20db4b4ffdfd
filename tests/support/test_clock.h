#pragma once

#include "foundation/platform/clock.h"

namespace grindle {

// A clock that stands still until the test moves it.
struct TestClock : Clock {
    UtcTime UtcNow() const override {
        return UtcTime(std::chrono::seconds(1'700'000'000)) + passed;
    }
    SteadyTime SteadyNow() const override { return SteadyTime(passed); }

    Ticks passed{0};
};

}  // namespace grindle
