#include "net/match/matchmaking/region_detector.h"

#include <algorithm>

#include "foundation/text/character_classes.h"

namespace grindle {
namespace {

// The region must be known by then. Where the first name server is dead, finding the service takes
// five seconds alone, and the search for a match that follows takes its time, too.
constexpr double kLongestWait = 8;

// Regions look like "eu-west-1". The login page of a public network answers as well.
bool IsRegion(std::string_view text) {
    constexpr size_t kLongest = 32;
    const auto isLetter = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
               c == '-' || c == '_' || c == '.';
    };
    return !text.empty() && text.size() <= kLongest && std::ranges::all_of(text, isLetter);
}

}  // namespace

Routine RegionDetector::Detect(
    std::function<void(const GameWebService::Request& failed)> onFailure) {
    if (!region_.empty()) co_return;
    if (app_.Services().multiplayerUrl.empty()) {
        region_ = "eu-west-1";
        co_return;
    }
    const auto request =
        std::make_shared<GameWebService::Request>(app_.Services().multiplayerUrl + "/where-am-i");
    request->secondsGiven = kLongestWait;
    co_await app_.WebService().SendRequest(request);
    const std::string_view answer = Trim(request->responseString);
    if (!request->HasResponseError() && IsRegion(answer)) {
        region_ = answer;
    } else if (onFailure) {
        onFailure(*request);
    }
}

}  // namespace grindle
