#include "foundation/time/server_time.h"

#include <algorithm>
#include <utility>

#include "foundation/logging/logger.h"
#include "foundation/time/time_form.h"

namespace grindle {

using std::chrono::milliseconds;
using namespace std::chrono_literals;

namespace {

// The first date that can be right: a device that has lost its own begins before this.
constexpr DateTime kFirstDate = std::chrono::sys_days(std::chrono::year(2023) / 1 / 1);

// The network sets a clock right by less than that now and then, and answers that tell the time
// come late by less.
constexpr auto kSetByNetwork = 1min;

// A device that has been on for less than that may still get its date from the network.
constexpr auto kUntilSet = 5min;

// A device that had lost more than this, and has nearly caught up with what it would have shown,
// was set right: its jump is not the time that has passed. Less is rather a clock that somebody has
// corrected while the program was closed.
constexpr auto kLost = 12h;

milliseconds PassedSince(const ServerTime::Reading& earlier, DateTime device) {
    if (device == DateTime() || earlier.expected == DateTime()) return 0ms;
    const milliseconds lost = earlier.expected - earlier.device, counted = device - earlier.device;
    const bool isRightAgain = lost > kLost && counted >= lost - lost / 10;
    return std::max(isRightAgain ? counted - lost : counted, 0ms);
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
    NoteDevice();
}

void ServerTime::NoteDevice() {
    if (hasDate_ && DeviceDate() != DateTime()) deviceAhead_ = DeviceDate() - Undisturbed();
}

ServerTime::Reading ServerTime::Read() const {
    const DateTime now = Undisturbed(), device = DeviceDate();
    const bool isLost = (device == DateTime() || !hasDate_) && deviceAhead_;
    return {now, device, isLost ? now + *deviceAhead_ : device, IsTrue()};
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
    deviceAhead_ = 0ms;  // if it gets a date, that is right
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
    const bool isDeviceRight = hasDate_ || !IsJustSwitchedOn();
    if (IsTrue() || device == DateTime() || !isDeviceRight) return GetCurrentTime();
    return device + debugOffset_;
}

bool ServerTime::Reading::IsSetSince(const Reading& earlier) const {
    if (isTold != earlier.isTold) return true;
    return std::chrono::abs((game - device) - (earlier.game - earlier.device)) > kSetByNetwork;
}

milliseconds ServerTime::GoOnFrom(const Reading& earlier) {
    if (earlier.game < kFirstDate) return 0ms;
    const bool isKnown = isTold_ || std::exchange(hasGoneOn_, true);
    if (isKnown) return IfNotLate(GetErrorOf(earlier));
    if (earlier.expected != DateTime()) deviceAhead_ = earlier.expected - earlier.game;
    hasDate_ = hasDate_ && DeviceDate() + kSetByNetwork >= earlier.LastDate();
    GoOnAt(earlier.game + PassedSince(earlier, DeviceDate()));
    begunAt_ = startedAt_;
    lastRun_ = earlier;
    return 0ms;
}

milliseconds ServerTime::GetErrorOf(const Reading& earlier) const {
    const DateTime now = Undisturbed(), device = DeviceDate();
    const milliseconds counted = PassedSince(earlier, device);
    if (earlier.isTold || !isTold_) return earlier.game > now ? now - earlier.game - counted : 0ms;
    // However wrong the device's clock is, it has counted what has passed, unless it was set back.
    const bool isCounted = earlier.device != DateTime() && device >= earlier.device;
    return now - earlier.game - (isCounted ? counted : PassedSince(earlier, now));
}

bool ServerTime::IsJustSwitchedOn() const {
    return clock_.SinceBoot() < kUntilSet;
}

bool ServerTime::IsSet(DateTime device) const {
    return deviceAhead_ && std::chrono::abs(device - Undisturbed() - *deviceAhead_) > kSetByNetwork;
}

// A device begins with the time of its last end where its clock has no battery, or with the local
// time where another system keeps that in it. Soon after, the network sets it right.
void ServerTime::FollowDevice() {
    const DateTime device = DeviceDate();
    if (device == DateTime()) return;
    const bool isSetRight = IsJustSwitchedOn() && IsSet(device);
    if (!isTold_ && (!hasDate_ || isSetRight)) MeasureTimeAway(device);
    NoteDevice();
}

void ServerTime::MeasureTimeAway(DateTime date) {
    if (date < lastRun_.LastDate()) return;
    hasDate_ = true;
    if (lastRun_.expected == DateTime()) {
        corrections_.wrong += date - Undisturbed();
        return GoOnAt(date);
    }
    const auto played = std::chrono::floor<milliseconds>(clock_.SinceBoot() - begunAt_);
    const DateTime now = lastRun_.game + std::max(PassedSince(lastRun_, date), played);
    corrections_.missed += now - Undisturbed();
    GoOnAt(now);
}

}  // namespace grindle
