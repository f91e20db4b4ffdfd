#pragma once

#include <string>

#include "config/root/game_config_cache.h"
#include "config/transfer/match.h"

namespace grindle {

// A player who owns every hero, for a program that nobody signs in to.
WorldPlayerTO MakeProfile(const GameConfigCache& config, const std::string& name,
                          const std::string& account);

}  // namespace grindle
