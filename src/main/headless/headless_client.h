#pragma once

#include <string>

#include "main/options.h"

namespace grindle {

// Finds a match through a service and plays it to its end with a scripted hero, as fast as the
// relay sends its frames. Returns what came of it in the line of headless matches, which is the
// same for all who took part.
std::string PlayHeadlessOnline(const Options& options);

}  // namespace grindle
