#pragma once

#include <string>
#include <vector>

#include "config/root/game_config.h"

namespace grindle {

// What somebody forgot who added a hero, each with its place: ways to win him, his voice, his tips.
std::vector<std::string> FindHeroFaults(const GameConfig& config);

}  // namespace grindle
