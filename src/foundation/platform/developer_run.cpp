/*
 * Decides from the build and the environment whether developer features show.
 */
#include "foundation/platform/developer_run.h"

#include <cstdlib>
#include <string_view>

namespace grindle {

bool IsDeveloperRun() {
#ifdef GRINDLE_FOR_PLAYERS
    return false;
#endif
    const char* debug = std::getenv("GRINDLE_DEBUG");
    // Unset, empty and "0" mean no; other text means yes, even "false".
    return debug && *debug && std::string_view(debug) != "0";
}

}  // namespace grindle
