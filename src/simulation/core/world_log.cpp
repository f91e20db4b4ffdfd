#include "simulation/core/world_log.h"

#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "simulation/core/world_setup.h"

namespace grindle {

void LogWorld(WorldSetup& setup) {
    setup.LogHandler = [](const std::string& text) { Logger::LogCh(WorldSetup::CH, text); };
    setup.LogErrorHandler = [](const std::string& text) {
        Logger::ErrorCh(WorldSetup::CH, ErrorCodes::Engine, text);
    };
}

}  // namespace grindle
