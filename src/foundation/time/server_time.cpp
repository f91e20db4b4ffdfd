#include "foundation/time/server_time.h"

#include <algorithm>
#include <utility>

#include "foundation/logging/logger.h"
#include "foundation/time/time_form.h"

namespace grindle {

using std::chrono::milliseconds;
using namespace std::chrono_literals;

namespace {

// Older than any device that this program runs on: one that has lost its date begins before.
constexpr DateTime kFirstDate = std::chrono::sys_days(std::chrono::year(2023) / 1 / 1);

// The device's clock was behind this one by more than anybody stays away. If it has caught up, it
// is right again; the time between was not all that long.
constexpr auto kLongAway = 12h;

// The network sets a clock right by less than that now and then, and answers that tell the time
// come late by less.
constexpr auto kSetByNetwork = 1min;

// As long as that after the start, the network may still set the device's clock.
constexpr auto kUntilSet = 5min;

milliseconds PassedSince(const ServerTime::Reading& earlier, DateTime device) {
    if (device == DateTime()) return 0ms;
    if (earlier.game - earlier.device > kLongAway && device >= earlier.game) {
        return device - earlier.game;
    }
    const bool isKnown = earlier.device != DateTime();
    return isKnown ? std::max(device - earlier.device, milliseconds(0)) : 0ms;
}

milliseconds IfNotLate(milliseconds error) {
    return std::chrono::abs(error) > kSetByNetwork ? error : 0ms;
}

}  // namespace

ServerTime::ServerTime(const Clock& clock)
    : clock_(clock),
      start_(std::max(DeviceDate(), kFirstDate)),
      startedAt_(clock.SinceBoot()),
      hasDate_(DeviceDate() != DateTime()),
      begunAt_(startedAt_) {}

ServerTime& ServerTime::Instance() {
    static ServerTime instance;
    return instance;
}

DateTime ServerTime::DeviceDate() const {
    const auto date = std::chrono::floor<DateTime::duration>(clock_.UtcNow());
    return date < kFirstDate ? DateTime() : date;
}

void ServerTime::GoOnAt(DateTime time) {
    start_ = time;
    startedAt_ = clock_.SinceBoot();
}

void ServerTime::SetCurrentTime(int64_t serverUnixUtcTime) {
    if (!IsUnixMs(serverUnixUtcTime)) {
        return Logger::WarnCh("comms", "No service has such a time:", serverUnixUtcTime);
    }
    const DateTime server = UnixMsToDateTime(serverUnixUtcTime);
    const auto change = std::chrono::abs(server - Undisturbed());
    if (!IsTrue() && !hasDate_) MeasureTimeAway(server);
    const milliseconds error = IfNotLate(server - Undisturbed());
    // A clock that was right has only missed what passed while the program was closed.
    const bool isMissed = IsTrue() && error > 0ms;
    if (!isMissed) corrections_.wrong += error;
    if (isMissed && !isTold_) corrections_.missed += error;
    isTold_ = true;
    GoOnAt(server);
    if (change <= 1s) return;

    const auto device = std::chrono::floor<DateTime::duration>(clock_.UtcNow());
    const auto text = [](DateTime time) { return UtcText("%Y-%m-%d %H:%M:%S", time); };
    Logger::InfoCh("comms", "Server time set: " + text(server) + ", msOffsetFromLocal: " +
                                std::to_string((server - device).count()) +
                                "\nLocal time: " + text(device) +
                                ", calculated server time: " + text(GetCurrentTime()));
}

DateTime ServerTime::GetDate() const {
    const DateTime device = DeviceDate();
    const bool isDeviceRight = hasDate_ || !HasJustBegun();
    if (IsTrue() || device == DateTime() || !isDeviceRight) return GetCurrentTime();
    return device + debugOffset_;
}

bool ServerTime::Reading::IsSetSince(const Reading& earlier) const {
    if (isTold != earlier.isTold) return true;
    if (device == DateTime() || earlier.device == DateTime()) return device != earlier.device;
    return std::chrono::abs((game - device) - (earlier.game - earlier.device)) > kSetByNetwork;
}

milliseconds ServerTime::GoOnFrom(const Reading& earlier) {
    if (earlier.game < kFirstDate) return 0ms;
    const bool isKnown = isTold_ || std::exchange(hasGoneOn_, true);
    if (isKnown) return IfNotLate(GetErrorOf(earlier));
    GoOnAt(earlier.game + PassedSince(earlier, DeviceDate()));
    begunAt_ = startedAt_;
    lastRun_ = earlier;
    hasDate_ = hasDate_ && DeviceDate() + kSetByNetwork >= earlier.device;
    deviceAhead_ = DeviceDate() - Undisturbed();
    return 0ms;
}

milliseconds ServerTime::GetErrorOf(const Reading& earlier) const {
    const DateTime now = Undisturbed(), device = DeviceDate();
    const milliseconds counted = PassedSince(earlier, device);
    if (earlier.isTold || !isTold_) return earlier.game > now ? now - earlier.game - counted : 0ms;
    // The device's clock may have been wrong all the time, or only at one end.
    milliseconds passed = PassedSince(earlier, now);
    const bool isCounted = earlier.device != DateTime() && device >= earlier.device;
    if (isCounted) passed = now < earlier.device ? counted : std::min(counted, passed);
    return now - earlier.game - passed;
}

bool ServerTime::HasJustBegun() const {
    return clock_.SinceBoot() - begunAt_ < kUntilSet;
}

// Next to a system that keeps the local time in it, a device's clock begins wrong by some quarters
// of an hour.
bool ServerTime::IsInOtherTimeZone(DateTime device) const {
    const auto by = std::chrono::abs(device - Undisturbed() - deviceAhead_) + kSetByNetwork;
    return by >= 15min && by <= 15h && by % 15min <= 2 * kSetByNetwork;
}

void ServerTime::FollowDevice() {
    const DateTime device = DeviceDate();
    if (isTold_ || device == DateTime()) return;
    const bool isSetRight = HasJustBegun() && IsInOtherTimeZone(device);
    if (!hasDate_ || (isSetRight && lastRun_.device != DateTime())) MeasureTimeAway(device);
}

void ServerTime::MeasureTimeAway(DateTime date) {
    if (date < lastRun_.device) return;
    hasDate_ = true;
    const bool isMeasured = lastRun_.device != DateTime();
    const DateTime measured = isMeasured ? lastRun_.game + PassedSince(lastRun_, date) : date;
    const auto played = std::chrono::floor<milliseconds>(clock_.SinceBoot() - begunAt_);
    const DateTime now = std::max(measured, lastRun_.game + played);
    corrections_.missed += now - Undisturbed();
    GoOnAt(now);
    deviceAhead_ = date - now;
}

}  // namespace grindle
