#pragma once

#include <cstdint>

#include "app/notifications/app_local_notifications.h"

namespace grindle {

class DeviceSettings;
class NativeBridge;

// The notices of an Android device. It can only take back those whose numbers are known, so the
// settings remember them: the next batch may be made in another run.
class AndroidNotifications : public ILocalNotifications {
  public:
    AndroidNotifications(NativeBridge& bridge, DeviceSettings& device, const Clock& clock);

    void ClearNotifications() override;
    void EnqueueNotification(const NotificationParameters& notification) override;
    void FinishedAddingNotifications() override;

  private:
    NativeBridge& bridge_;
    DeviceSettings& device_;
    const Clock& clock_;
    int32_t nextId_;  // begins with the time, so that no earlier run has used it
};

}  // namespace grindle
