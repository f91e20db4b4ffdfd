#include "foundation/platform/developer_run.h"

#include <cstdlib>

namespace grindle {

bool IsDeveloperRun() {
#ifdef GRINDLE_FOR_PLAYERS
    return false;
#endif
    const char* debug = std::getenv("GRINDLE_DEBUG");
    return debug && *debug;
}

}  // namespace grindle
