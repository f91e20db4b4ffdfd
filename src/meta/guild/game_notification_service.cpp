/*
 * Builds a notification manager in push mode from the services in the container and starts it once
 * on the parent's network; Inject must come before Start and Manager, which use the manager
 * unchecked.
 */
#include "meta/guild/game_notification_service.h"

#include "engine/container/container.h"
#include "foundation/time/server_time.h"
#include "net/backend/rpc/rpc_services.h"

namespace grindle {

void GameNotificationService::Inject(Container& scope) {
    manager_ = std::make_unique<NotificationManager>(
        scope.Get<ITaskletRunner>(),
        NotificationConfiguration{.Mode = NotificationConfiguration::NotificationMode::ServerPush},
        *this, scope.Get<ServerTime>());
}

void GameNotificationService::Start() {
    if (std::exchange(started_, true)) return;
    manager_->Start(Parent->Network());
}

}  // namespace grindle
