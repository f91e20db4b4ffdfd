#pragma once

#include "tour/tour.h"

namespace grindle {

// Ends a screen while it comes and while it stands: by closing it, by a change of the scene and by
// a restart. Tells what is left of it then: a cover, locked input, a sound that does not stop.
std::vector<std::string> FindFaultsOfEndings(const TourRow& row, TourStage& stage);

}  // namespace grindle
