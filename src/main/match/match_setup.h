#pragma once

#include <string>

#include "app/config/config.h"
#include "net/match/contract/multiplayer_room.h"

namespace grindle {

// What a match on that level starts from. Throws when there is none.
std::shared_ptr<WorldSetupTO> MakeSetup(Config& config, const std::string& level, int seed);

}  // namespace grindle
