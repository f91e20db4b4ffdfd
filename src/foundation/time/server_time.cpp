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

// The network sets a clock right by less than that now and then.
constexpr auto kSetByNetwork = 1min;

milliseconds PassedSince(const ServerTime::Reading& earlier, DateTime device) {
    if (device == DateTime()) return 0ms;
    if (earlier.game - earlier.device > kLongAway && device >= earlier.game) {
        return device - earlier.game;
    }
    const bool isKnown = earlier.device != DateTime();
    return isKnown ? std::max(device - earlier.device, milliseconds(0)) : 0ms;
}

}  // namespace

ServerTime::ServerTime(const Clock& clock)
    : clock_(clock),
      start_(std::max(DeviceDate(), kFirstDate)),
      startedAt_(clock.SinceBoot()),
      hasDate_(DeviceDate() != DateTime()) {}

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

bool ServerTime::Reading::IsSetSince(const Reading& earlier) const {
    if (device == DateTime() || earlier.device == DateTime()) return device != earlier.device;
    return std::chrono::abs((game - device) - (earlier.game - earlier.device)) > kSetByNetwork;
}

milliseconds ServerTime::GoOnFrom(const Reading& earlier) {
    if (earlier.game < kFirstDate) return 0ms;
    const DateTime believed = earlier.game + PassedSince(earlier, DeviceDate());
    const bool isKnown = isTold_ || std::exchange(hasGoneOn_, true);
    if (isKnown) return earlier.game > Undisturbed() ? believed - Undisturbed() : 0ms;
    GoOnAt(believed);
    lastRun_ = earlier;
    hasDate_ = hasDate_ && DeviceDate() + kSetByNetwork >= earlier.device;
    return 0ms;
}

milliseconds ServerTime::TakeUpDate() {
    const DateTime device = hasDate_ ? DateTime() : DeviceDate();
    if (device == DateTime() || device < lastRun_.device) return 0ms;
    hasDate_ = true;
    const bool isMeasured = lastRun_.device != DateTime();
    const DateTime now = isMeasured ? lastRun_.game + PassedSince(lastRun_, device) : device;
    const milliseconds late = now - Undisturbed();
    if (isTold_ || late <= 0ms) return 0ms;
    GoOnAt(now);
    return late;
}

}  // namespace grindle
