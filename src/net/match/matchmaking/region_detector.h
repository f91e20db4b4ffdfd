#pragma once

#include <functional>
#include <string>

#include "net/match/contract/match_app.h"
#include "protostore/json/game_web_service.h"

namespace grindle {

// Where the player is, as the multiplayer service sees it.
class RegionDetector {
  public:
    explicit RegionDetector(IMatchApp& app) : app_(app) {}

    const std::string& Region() const { return region_; }  // "eu-west-1"; empty until it is known
    // Asks for the region unless it is known. The detector has to outlive the routine.
    Routine Detect(std::function<void(const GameWebService::Request& failed)> onFailure);

  private:
    IMatchApp& app_;
    std::string region_;
};

}  // namespace grindle
