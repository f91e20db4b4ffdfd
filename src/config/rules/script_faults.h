#pragma once

#include <string>
#include <vector>

#include "config/root/game_config.h"

namespace grindle {

// Nodes and shapes of a scene that share a uid, and uids that name nothing there: a script passes
// over both in silence. Each text begins with the place.
std::vector<std::string> FindScriptFaults(const GameConfig& config);

}  // namespace grindle
