#include "net/match/matchmaking/region_detector.h"

#include "foundation/logging/logger.h"

namespace grindle {

Routine RegionDetector::Detect(std::function<void(const ServiceCall& failed)> onFailure) {
    if (!region_.empty()) co_return;
    if (app_.Services().multiplayerUrl.empty()) {
        region_ = "eu-west-1";
        co_return;
    }
    const auto call =
        std::make_shared<ServiceCall>(app_.Http(), app_.Services().multiplayerUrl + "/where-am-i");
    co_await call;
    if (!call->Failed()) {
        region_ = call->Text();
        co_return;
    }
    Logger::WarnCh("multiplayer", call->ErrorText());
    if (onFailure) onFailure(*call);
}

}  // namespace grindle
