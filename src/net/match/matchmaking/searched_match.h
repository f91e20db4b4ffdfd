#pragma once

namespace grindle {

struct GameConfig;
struct WorldSetupTO;

// Whether a match that was found is what the player has looked for: whoever is first in a room says
// what is played there. Only what lobbies tell apart has to be the same.
bool IsAnswerTo(const WorldSetupTO& search, const WorldSetupTO& found, const GameConfig& config);

}  // namespace grindle
