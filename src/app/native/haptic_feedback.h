#pragma once

#include "foundation/core/enum_names.h"
#include "foundation/logging/logger.h"

namespace grindle {

// What the player could feel in his hand. No device does it yet: the requests are seen in the log.
struct HapticFeedback {
    enum class NotificationType { Success, Warning, Failure };
    enum class ImpactType { Light, Medium, Heavy };

    static void DoNotification(NotificationType type) { Ask("Do Impact -", NameOf(type)); }
    static void DoImpact(ImpactType type) { Ask("Do Impact -", NameOf(type)); }
    static void DoSelection() { Ask("Do Selection", ""); }

  private:
    static void Ask(std::string_view what, std::string_view type) {
        Logger::Log("[QZHapticFeedback]", what, type);
    }
};

}  // namespace grindle
