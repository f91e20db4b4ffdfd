#include "meta/profile/player_local_notifications.h"

#include <utility>

#include "engine/container/container.h"

namespace grindle {

void PlayerLocalNotifications::Inject(Container& scope) {
    scope.Get(notifications_);
}

void PlayerLocalNotifications::SaveIfRequired() {
    if (!std::exchange(dirty_, false) || !notifications_->Service) return;
    ILocalNotifications& service = *notifications_->Service;
    std::vector<NotificationParameters> list;
    PopulateNotifications.Dispatch(list);
    service.ClearNotifications();
    for (const auto& notification : list) service.EnqueueNotification(notification);
    service.FinishedAddingNotifications();
}

}  // namespace grindle
