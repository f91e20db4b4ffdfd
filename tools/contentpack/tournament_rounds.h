#pragma once

#include "config/root/game_config.h"

namespace grindle {

// Writes a tournament that has rounds once for each of them. Each begins when the one before ends,
// and has the day on which it begins in its id: so progress finds its round whatever is added.
void WriteTournamentRounds(GameConfig& config);

}  // namespace grindle
