#pragma once

#include <string>
#include <string_view>

#include "foundation/platform/clock.h"

namespace grindle {

// An event says when it was sent, so that a service can tell how long it has waited, whatever the
// clock of the device says. Puts that time into all events of a text.
struct DispatchTimes {
    static std::string SetAllDispatchTimes(std::string_view events,
                                           const std::string& dispatchTime);
    // Writes the time as Unix milliseconds.
    static std::string SetAllDispatchTimes(std::string_view events, const Clock& clock);
};

}  // namespace grindle
