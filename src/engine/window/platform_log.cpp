/*
 * Routes SDL's log messages into Logger by priority: error and above as errors, with a hash of
 * their text, warnings as warnings, and the rest as info.
 */
#include "engine/window/platform_log.h"

#include <SDL_log.h>

#include "foundation/logging/logger.h"

namespace grindle {

void PassOnPlatformLog() {
    // The lambda captures nothing, as SDL takes a plain function pointer.
    SDL_LogSetOutputFunction(
        [](void*, int, SDL_LogPriority priority, const char* message) {
            constexpr const char* kChannel = "Sceno";
            if (priority >= SDL_LOG_PRIORITY_ERROR) {
                Logger::ErrorCh(kChannel, Logger::CreateErrorHash(message), message);
            } else if (priority == SDL_LOG_PRIORITY_WARN) {
                Logger::WarnCh(kChannel, message);
            } else {
                Logger::InfoCh(kChannel, message);
            }
        },
        nullptr);
}

}  // namespace grindle
