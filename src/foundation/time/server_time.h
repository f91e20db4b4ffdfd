#pragma once

#include <optional>

#include "foundation/platform/clock.h"
#include "foundation/time/date_time.h"

namespace grindle {

// The time as the game service sees it. What players wait for goes by it, so that a device whose
// clock is wrong neither gains nor loses. Between two answers it counts on by a clock that nobody
// sets. Where no service tells it, it begins with the device's date and goes on from one run of the
// program to the next, so whoever sets that clock puts the two apart: then the time only says what
// has passed, and the date which day it is. For the main thread.
class ServerTime {
  public:
    explicit ServerTime(const Clock& clock = SystemClock());

    // The clock that the whole program shares.
    static ServerTime& Instance();
    static DateTime Now() { return Instance().GetCurrentTime(); }
    static int64_t NowMs() { return Instance().GetCurrentTimeLongMs(); }

    DateTime GetCurrentTime() const { return Undisturbed() + debugOffset_; }
    int64_t GetCurrentTimeLongMs() const { return DateTimeToUnixMs(GetCurrentTime()); }
    // For what begins and ends on a day. Where no service has ever told the time, it is the
    // device's, and jumps with it.
    DateTime GetDate() const;

    // Sets the clock by an answer of the service, with every one that tells the time.
    void SetCurrentTime(int64_t serverUnixUtcTime);
    // Shifts the clock for tests of what happens later. Shifts add up, and setting the time leaves
    // them.
    void AddDebugMinutes(int amount) { debugOffset_ += std::chrono::minutes(amount); }

    // This clock and that of the device at one moment, for the next run of the program.
    struct Reading {
        DateTime game;
        DateTime device;      // 1970: it had no date
        DateTime expected;    // what it would show if it had not lost its date, in whole or in part
        bool isTold = false;  // a service has told the time, then or before

        // Any earlier date is none.
        DateTime LastDate() const { return device == DateTime() ? expected : device; }
        // Whether somebody has set one of the clocks between the two.
        bool IsSetSince(const Reading& earlier) const;
    };
    Reading Read() const;
    // Once in a program that no service has told the time: what the device's clock has counted
    // since is what has passed, however wrong it is. Otherwise this returns by how much the time of
    // that run was wrong.
    std::chrono::milliseconds GoOnFrom(const Reading& earlier);
    // In each frame. The device may have got its date late: the network tells it soon after the
    // start.
    void FollowDevice();

    // By how much this clock was set since the program began. Whoever has noted times reads both
    // now and then, and corrects them by the difference.
    struct Corrections {
        std::chrono::milliseconds missed{0};  // had passed while the program was closed
        std::chrono::milliseconds wrong{0};   // it was never that time
    };
    const Corrections& GetCorrections() const { return corrections_; }

  private:
    bool IsTrue() const { return isTold_ || lastRun_.isTold; }
    bool IsJustSwitchedOn() const;
    bool IsSet(DateTime device) const;
    std::chrono::milliseconds GetErrorOf(const Reading& earlier) const;
    void MeasureTimeAway(DateTime date);
    DateTime Undisturbed() const {
        return start_ + std::chrono::floor<DateTime::duration>(clock_.SinceBoot() - startedAt_);
    }
    DateTime DeviceDate() const;
    void GoOnAt(DateTime time);
    void NoteDevice();

    const Clock& clock_;
    DateTime start_;
    Ticks startedAt_;  // how long the device had been on
    bool isTold_ = false;
    bool hasGoneOn_ = false;
    bool hasDate_;
    Ticks begunAt_;
    std::optional<std::chrono::milliseconds> deviceAhead_;  // when it last had its date
    Reading lastRun_;
    Corrections corrections_;
    std::chrono::milliseconds debugOffset_{0};
};

}  // namespace grindle
