#include "app/errors/error_handling.h"

#include "foundation/logging/logger.h"

namespace grindle {

void ErrorHandling::Throw(const ErrorIncident& incident) {
    Logger::Error(incident.ErrorCode,
                  incident.IsCritical ? "Error incident:" : "Soft restart incident:",
                  incident.FriendlyMessage, incident.DebugMessage);
    if (ShowIncident) ShowIncident(incident);
}

}  // namespace grindle
