#include "net/match/matchmaking/region_detector.h"

namespace grindle {

Routine RegionDetector::Detect(
    std::function<void(const GameWebService::Request& failed)> onFailure) {
    if (!region_.empty()) co_return;
    if (app_.Services().multiplayerUrl.empty()) {
        region_ = "eu-west-1";
        co_return;
    }
    const auto request =
        std::make_shared<GameWebService::Request>(app_.Services().multiplayerUrl + "/where-am-i");
    co_await app_.WebService().SendRequest(request);
    if (!request->HasResponseError()) {
        region_ = request->responseString;
    } else if (onFailure) {
        onFailure(*request);
    }
}

}  // namespace grindle
