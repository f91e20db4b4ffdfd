#pragma once

#include <string>

namespace grindle {

// A line about the running match, for the overlay that shows how the program copes. The app has
// one.
struct PerformanceReport {
    bool Showing = false;            // somebody looks at it
    std::string QueuedCustomReport;  // kept up to date as long as that is so
};

}  // namespace grindle
