#pragma once

#include <cstdint>

namespace grindle {

struct GameConfig;

// What only a service can plan: a tournament of cards that is open, for an hour or just for a few
// seconds, and a ladder that begins in ten minutes.
void PlanTournaments(GameConfig& config, int64_t nowMs, bool endsSoon);

}  // namespace grindle
