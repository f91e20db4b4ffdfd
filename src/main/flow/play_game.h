#pragma once

namespace grindle {

struct Options;

// Opens the window and the game, from the login on, until the player has enough.
void PlayGame(const Options& options);

}  // namespace grindle
