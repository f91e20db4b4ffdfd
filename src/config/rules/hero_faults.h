#pragma once

#include <string>
#include <vector>

#include "config/root/game_config.h"

namespace grindle {

// What was forgotten when a hero was added, with its place: ways to win him, his voice, his tips.
std::vector<std::string> FindHeroFaults(const GameConfig& config);

}  // namespace grindle
