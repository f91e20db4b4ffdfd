#pragma once

#include <string>

namespace grindle {

// The time until a moment of the engine's wall clock, such as "2m 5s"; empty when it has passed.
std::string GetNextRoundInTimeString(double nextRoundStartTime, double now);

}  // namespace grindle
