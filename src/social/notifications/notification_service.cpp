#include "social/notifications/notification_service.h"

#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "net/backend/rpc/rpc_services.h"

namespace grindle {
namespace {

std::string FollowerOf(const Weak<IRpcService>& service, const char* whatFor) {
    const RpcServices* services = service ? service->Parent.Get() : nullptr;
    const std::string varnel = services ? services->Authentication.Varnel : "";
    const bool isMocked = services && services->Config.Mocked;
    if (!isMocked && varnel.empty()) {
        throw ArgumentError("Authenticate first before " + std::string(whatFor) + " to a topic");
    }
    return varnel;
}

}  // namespace

bool PollNotificationsCommand::ReceivedError(const RpcError& error) {
    Logger::WarnCh("notifications", "Nothing is told:", error.code, error.message);
    return true;
}

void SendNotificationCommand::PopulateRequest(SendNotification& request) {
    request.topicId = topicId_;
    request.notification = notification_;
}

void SubscribeCommand::PopulateRequest(Subscribe& request) {
    request.varnel = FollowerOf(Service, "subscribing");
    request.topicId = topicId_;
}

void UnsubscribeCommand::PopulateRequest(Unsubscribe& request) {
    request.varnel = FollowerOf(Service, "unsubscribing");
    request.topicId = topicId_;
}

}  // namespace grindle
