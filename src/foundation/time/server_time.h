#pragma once

#include "foundation/platform/clock.h"
#include "foundation/time/date_time.h"

namespace grindle {

// The time as the game service sees it. Timers, seasons and offers go by it, so that a device whose
// clock is wrong neither gains nor loses. Between two answers it counts on by a clock that nobody
// sets. Where no service tells it, it begins with the device's date and goes on from one run of the
// program to the next. For the main thread.
class ServerTime {
  public:
    explicit ServerTime(const Clock& clock = SystemClock());

    // The clock that the whole program shares.
    static ServerTime& Instance();
    static DateTime Now() { return Instance().GetCurrentTime(); }
    static int64_t NowMs() { return Instance().GetCurrentTimeLongMs(); }

    DateTime GetCurrentTime() const { return Undisturbed() + debugOffset_; }
    int64_t GetCurrentTimeLongMs() const { return DateTimeToUnixMs(GetCurrentTime()); }

    // Called with every answer that tells the service's time.
    void SetCurrentTime(int64_t serverUnixUtcTime);
    // Shifts the clock for tests of what happens later. Shifts add up, and setting the time leaves
    // them.
    void AddDebugMinutes(int amount) { debugOffset_ += std::chrono::minutes(amount); }

    // This clock and that of the device at one moment, for the next run of the program.
    struct Reading {
        DateTime game;
        DateTime device;  // 1970 when it has no date

        // Whether somebody has set the device's clock between the two.
        bool IsSetSince(const Reading& earlier) const;
    };
    Reading Read() const { return {Undisturbed(), DeviceDate()}; }
    // Once in a program that no service has told the time: what the device's clock has counted
    // since is what has passed, however wrong it is. Otherwise this tells how far ahead that run
    // was.
    std::chrono::milliseconds GoOnFrom(const Reading& earlier);
    // A device that had no date, or one from before the last run, may have got it back. Returns how
    // much later than believed it is.
    std::chrono::milliseconds TakeUpDate();

  private:
    DateTime Undisturbed() const {
        return start_ + std::chrono::floor<DateTime::duration>(clock_.SinceBoot() - startedAt_);
    }
    DateTime DeviceDate() const;
    void GoOnAt(DateTime time);

    const Clock& clock_;
    DateTime start_;
    Ticks startedAt_;  // the device being on
    bool isTold_ = false;
    bool hasGoneOn_ = false;
    bool hasDate_;
    Reading lastRun_;
    std::chrono::milliseconds debugOffset_{0};
};

}  // namespace grindle
