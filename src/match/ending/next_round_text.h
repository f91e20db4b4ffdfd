#pragma once

#include <string>

namespace grindle {

// "2m 5s" until a moment of the engine's wall clock, in whole seconds; empty when it has passed.
std::string GetNextRoundInTimeString(double nextRoundStartTime, double now);

}  // namespace grindle
