#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/render/colour.h"
#include "foundation/platform/clock.h"

namespace grindle {

// What the device says at a certain time, whether the game runs or not.
struct NotificationParameters {
    std::string title;
    std::string body;
    UtcTime notificationUtcTime;
    std::string icon = "app_icon";
    std::string bigIcon = "app_icon";
    Colour32 backgroundColour;
};

// The notices of the device's system. They are replaced together: first all are cleared, then come
// the new ones, then the end.
class ILocalNotifications {
  public:
    virtual ~ILocalNotifications() = default;
    virtual void ClearNotifications() = 0;
    virtual void EnqueueNotification(const NotificationParameters& notification) = 0;
    virtual void FinishedAddingNotifications() = 0;
};

// The notices of the running program. Without a service nothing is announced.
struct AppLocalNotifications {
    std::unique_ptr<ILocalNotifications> Service;
};

}  // namespace grindle
