/*
 * Reads what the service tells about topics and fills the requests of the commands that go to it.
 * Polled answers and pushed messages share ReadTopicNotifications, which takes one topic with its
 * notices. Each notice within a topic, and each topic within an answer, is decoded under its own
 * guard, so that a broken one does not take the rest with it.
 */
#include "social/notifications/notification_service.h"

#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "net/backend/gateway/guard.h"
#include "net/backend/rpc/rpc_services.h"
#include "social/notifications/notifications.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "notifications";

// The action has to read or skip the field it is given, as the next header is read from where it
// leaves the input. Field number 0 ends the loop.
template <class Action>
void ForEachField(std::span<const uint8_t> bytes, const Action& action) {
    ProtoInput input(bytes);
    while (const int number = input.ReadFieldHeader()) action(number, input);
}

// Throws when there is no varnel, which is also the case when the service is gone; only a mocked
// one goes on with an empty varnel.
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

TopicNotifications ReadTopicNotifications(std::span<const uint8_t> bytes) {
    TopicNotifications told;
    ForEachField(bytes, [&](int number, ProtoInput& input) {
        if (number == 1) {
            told.topicId = input.ReadString();
        } else if (number == 4) {
            const Bytes notice = input.ReadBytes();
            // The bytes are taken out before the guard, so the input already stands behind a
            // notice that fails to decode.
            Guard(kChannel, [&] { told.notifications.push_back(FromBytes<Notification>(notice)); });
        } else {
            input.Skip();
        }
    });
    return told;
}

void PollNotificationsCommand::ReceivedResponseBody(const std::optional<Bytes>& bytes) {
    PollResp response;
    // Without a body this reads nothing, and Answer still gets a response, with an empty list.
    ForEachField(bytes.value_or(Bytes()), [&](int number, ProtoInput& input) {
        if (number != 1) return input.Skip();
        const Bytes topic = input.ReadBytes();
        Guard(kChannel, [&] { response.notifications.push_back(ReadTopicNotifications(topic)); });
    });
    Answer(std::move(response));
}

void SendNotificationCommand::PopulateRequest(SendNotification& request) {
    request.topicId = topicId_;
    request.notification = notification_;
}

void SubscribeCommand::PopulateRequest(Subscribe& request) {
    // Read here and not in the constructor, so a command takes the varnel that holds when its
    // request is filled.
    request.varnel = FollowerOf(Service, "subscribing");
    request.topicId = topicId_;
}

void UnsubscribeCommand::PopulateRequest(Unsubscribe& request) {
    request.varnel = FollowerOf(Service, "unsubscribing");
    request.topicId = topicId_;
}

}  // namespace grindle
