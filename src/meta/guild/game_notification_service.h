#pragma once

#include <memory>

#include "social/notifications/notification_manager.h"
#include "social/notifications/notification_service.h"

namespace grindle {

class Container;

// The notices of this game: the services push them as soon as there are any.
class GameNotificationService : public NotificationService {
  public:
    void Inject(Container& scope);

    // To be called once the service is registered; after that it does nothing.
    void Start();
    NotificationManager& Manager() { return *manager_; }

  private:
    std::unique_ptr<NotificationManager> manager_;
    bool started_ = false;
};

}  // namespace grindle
