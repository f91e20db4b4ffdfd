#pragma once

#include "foundation/platform/clock.h"
#include "foundation/time/date_time.h"

namespace grindle {

// The time as the game service sees it. Timers, seasons and offers go by it, so that a device whose
// clock is wrong neither gains nor loses. For the main thread.
class ServerTime {
  public:
    explicit ServerTime(const Clock& clock = SystemClock()) : clock_(clock) {}

    // The clock that the whole program shares.
    static ServerTime& Instance();
    static DateTime Now() { return Instance().GetCurrentTime(); }
    static int64_t NowMs() { return Instance().GetCurrentTimeLongMs(); }

    DateTime GetCurrentTime() const { return DeviceTime() + serverOffset_ + debugOffset_; }
    int64_t GetCurrentTimeLongMs() const { return DateTimeToUnixMs(GetCurrentTime()); }

    // Called with every answer that tells the service's time.
    void SetCurrentTime(int64_t serverUnixUtcTime);
    // Shifts the clock for tests of what happens later. Shifts add up, and setting the time leaves
    // them.
    void AddDebugMinutes(int amount) { debugOffset_ += std::chrono::minutes(amount); }

  private:
    DateTime DeviceTime() const {
        return std::chrono::floor<std::chrono::milliseconds>(clock_.UtcNow());
    }

    const Clock& clock_;
    std::chrono::milliseconds serverOffset_{0};
    std::chrono::milliseconds debugOffset_{0};
};

}  // namespace grindle
