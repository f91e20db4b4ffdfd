/*
 * Sends each failure to the log and the hook, then either shows it on the spot or keeps it for the
 * next start and asks for a restart.
 */
#include "app/errors/error_handling.h"

#include "foundation/logging/logger.h"

namespace grindle {

void ErrorHandling::Throw(const ErrorIncident& incident) {
    if (queued_) return;
    Logger::Error(incident.ErrorCode,
                  incident.IsCritical ? "Error incident:" : "Soft restart incident:",
                  incident.FriendlyMessage, incident.DebugMessage);
    if (PreIncidentHandling) PreIncidentHandling(incident);
    // Adds 1 or 0. Nothing here sets the count back, so it grows across restarts.
    criticalCount_ += incident.IsCritical;
    if (!ForceRestart) {
        if (ShowIncident) ShowIncident(incident);
        return;
    }
    // Kept before the restart is asked for, so that whatever fails during ForceRestart is dropped
    // by the first check, until PopQueued empties the place.
    queued_ = incident;
    ForceRestart();
    if (criticalCount_ >= kForceQuitAfterCriticalCount && Quit) {
        Logger::Info("Force quit as it has exceded max error count", kForceQuitAfterCriticalCount);
        Quit();
    }
}

void ErrorHandling::ThrowNonCritical(const std::string& message, int errorCode) {
    Throw({.ErrorCode = errorCode, .FriendlyMessage = message, .IsCritical = false});
}

}  // namespace grindle
