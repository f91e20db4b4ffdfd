#pragma once

#include <string>

namespace grindle {

struct ErrorIncident;

// What the player reads of a failure: its own words, the game's text for its code, or one that fits
// what the log says. The last line is the code, for whoever helps him.
std::string DescribeIncident(const ErrorIncident& incident);

}  // namespace grindle
