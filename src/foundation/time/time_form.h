#pragma once

#include <string>

#include "foundation/platform/clock.h"

namespace grindle {

// A date as text, in UTC or on the clock on the player's wall. The form is that of strftime, with
// %L for milliseconds and %N for seven digits of the second.
std::string UtcText(const char* form, UtcTime time);
std::string LocalText(const char* form, UtcTime time);

// The forms that computers read back without loss: 2024-03-05T14:03:07.2500000Z, and with the
// distance to UTC at the end, 2024-03-05T15:03:07.2500000+01:00.
std::string UtcRoundTripText(UtcTime time);
std::string LocalRoundTripText(UtcTime time);

}  // namespace grindle
