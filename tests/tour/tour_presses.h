#pragma once

#include <string>
#include <vector>

#include "tour/tour.h"

namespace grindle {

// What is wrong when everything on a screen is clicked twice, and Enter and Escape are struck: each
// press may do only what could be seen, and reach only what is in front.
std::vector<std::string> FindFaultsOfPresses(const TourRow& row, TourStage& stage, TourData data);

}  // namespace grindle
