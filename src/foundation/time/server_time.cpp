#include "foundation/time/server_time.h"

#include "foundation/logging/logger.h"
#include "foundation/time/time_form.h"

namespace grindle {

ServerTime& ServerTime::Instance() {
    static ServerTime instance;
    return instance;
}

void ServerTime::SetCurrentTime(int64_t serverUnixUtcTime) {
    constexpr int64_t kYear10000 = 253'402'300'800'000;
    if (serverUnixUtcTime < 0 || serverUnixUtcTime >= kYear10000) {
        return Logger::WarnCh("comms", "No service has such a time:", serverUnixUtcTime);
    }
    const DateTime device = DeviceTime();
    const DateTime server = UnixMsToDateTime(serverUnixUtcTime);
    const auto change = std::chrono::abs(server - device - serverOffset_);
    serverOffset_ = server - device;
    if (change <= std::chrono::seconds(1)) return;

    const auto text = [](DateTime time) { return UtcText("%Y-%m-%d %H:%M:%S", time); };
    Logger::InfoCh("comms", "Server time set: " + text(server) +
                                ", msOffsetFromLocal: " + std::to_string(serverOffset_.count()) +
                                "\nLocal time: " + text(device) +
                                ", calculated server time: " + text(GetCurrentTime()));
}

}  // namespace grindle
