#pragma once

#include <string>

#include "net/match/contract/multiplayer_room.h"

namespace grindle {

// What a match on that level starts from. Throws when there is none.
std::shared_ptr<WorldSetupTO> MakeSetup(const std::string& level, int seed);

}  // namespace grindle
