#pragma once

#include "tour/tour.h"

namespace grindle {

// Prints what each screen costs, drawing included: its slowest frame while it opens, one in which
// nothing happens, and how often that one asks the heap for memory. The frame of a match stands
// above them, as the measure of what a device has to bear. Returns how many screens cost too much.
int PrintTimes(const std::vector<TourRow>& rows);

}  // namespace grindle
