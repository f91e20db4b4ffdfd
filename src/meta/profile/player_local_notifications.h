#pragma once

#include <vector>

#include "app/notifications/app_local_notifications.h"
#include "foundation/signals/signal.h"
#include "meta/profile/player_component.h"

namespace grindle {

// Tells the device what to announce while the player is away. With the next save all notices are
// made anew, if any has changed.
class PlayerLocalNotifications : public IPlayerComponent {
  public:
    // Asks everybody who has something to announce to add it.
    Signal<std::vector<NotificationParameters>&> PopulateNotifications;
    void MarkDirty() { dirty_ = true; }
    void SaveIfRequired();

    void Inject(Container& scope) override;

  private:
    AppLocalNotifications* notifications_ = nullptr;
    bool dirty_ = false;
};

}  // namespace grindle
