#pragma once

#include <filesystem>

namespace grindle {

struct Options;

// Opens the window and the game, until the player has enough: from the login on, or straight in a
// match. What he does is kept in the folder; a guest has none. With a screenshot wanted it plays
// without a display as far as that, and writes it. Throws a UsageError, before anything has begun,
// when there is no such level or hero.
void PlayGame(const Options& options, const std::filesystem::path& dataFolder);

}  // namespace grindle
