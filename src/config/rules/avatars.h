#pragma once

#include "config/root/game_config.h"

namespace grindle {

// The first picture of players that there is; null when there is none.
const PlayerAvatar* FindFirstValidAvatar(const GameConfig& config);

}  // namespace grindle
