#pragma once

#include <string>

#include "main/options.h"

namespace grindle {

// Opens the window and plays one match after the other, until the player has enough. With a
// screenshot wanted it plays without a display as far as that, and writes it.
void PlayMatches(const Options& options);

}  // namespace grindle
