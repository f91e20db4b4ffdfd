#pragma once

#include <filesystem>

namespace grindle {

// Where the player's files live from one run to the next: $XDG_DATA_HOME/grindle, in the home
// folder by default. Only the program itself asks; everything below it is given its folder.
std::filesystem::path PersistentDataFolder();

}  // namespace grindle
