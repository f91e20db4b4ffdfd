#pragma once

#include <string>

#include "app/config/config.h"

namespace grindle {

class GameWorld;

// Plays a whole match between bots as fast as it can, and returns what came of it in one line.
// Equal arguments give equal lines.
std::string PlayHeadless(Config& config, const std::string& level, int seed);

// The line for a match that has ended.
std::string DescribeResult(const GameWorld& world);

// The levels, one a line: the id first.
std::string ListLevels(const GameConfig& config);

}  // namespace grindle
