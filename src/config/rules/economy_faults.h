#pragma once

#include <string>
#include <vector>

#include "config/root/game_config.h"

namespace grindle {

// What would leave players without their reward, before a gate that never opens, with the same map
// for ever, or below somebody whom they had passed. Each text begins with the record's place in the
// data.
std::vector<std::string> FindEconomyFaults(const GameConfig& config);

}  // namespace grindle
