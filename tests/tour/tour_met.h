#pragma once

#include "tour/tour.h"

namespace grindle {

// Prints which kinds of components and which effects somebody meets who looks at every screen and
// plays every level six times; what the game's data has and he never met stands at the end.
void PrintMet(const std::vector<TourRow>& rows);

}  // namespace grindle
