#pragma once

#include <string>

#include "app/config/config.h"

namespace grindle {

// Runs the tests that the address names ("local" for those that the program brings along), sends
// the result to who asked for it, and returns it, a line for each test.
std::string RunTestsHeadless(Config& config, const std::string& address);

}  // namespace grindle
