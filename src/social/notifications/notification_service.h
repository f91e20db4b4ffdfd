/*
 * Defines the commands that poll, send, subscribe and unsubscribe at the notification service. A
 * poll carries its questions, passes the answer to a callback and remembers that it was answered,
 * so that its sender can tell an answer from a failure and ask again. The others build on
 * NotificationAudit, which tells an optional handler of an error before the base class deals with
 * it.
 */
#pragma once

#include <functional>

#include "net/backend/rpc/abstract_rpc_service.h"
#include "social/notifications/notification_calls.h"

namespace grindle {

// Knows who follows which topic, and keeps what was told there.
class NotificationService : public AbstractRpcService {
  public:
    std::string ServiceName() const override { return "notificationservice"; }
};

// What was told on a topic, without its times. A notice that cannot be read costs nobody the
// others.
TopicNotifications ReadTopicNotifications(std::span<const uint8_t> bytes);

template <class Request, NotificationRpcType kRpcType>
class NotificationAudit : public AbstractAuditCommand<Request> {
  public:
    using OnRefused = std::function<void(const RpcError&)>;
    explicit NotificationAudit(OnRefused refused = nullptr) : refused_(std::move(refused)) {}

    int RpcTypeCode() const override { return static_cast<int>(kRpcType); }
    AfterError ReceivedError(const RpcError& error) override {
        // The handler only hears of the error; what happens next is the base class's decision.
        if (refused_) refused_(error);
        return AbstractAuditCommand<Request>::ReceivedError(error);
    }

  private:
    const OnRefused refused_;
};

class PollNotificationsCommand : public AbstractRpcCommand<PollReq, PollResp> {
  public:
    using Answered = std::function<void(const List<Box<TopicNotifications>>&)>;

    PollNotificationsCommand(List<Box<TopicPoll>> polls, Answered answered)
        : polls_(std::move(polls)), answered_(std::move(answered)) {}

    int RpcTypeCode() const override { return static_cast<int>(NotificationRpcType::Poll); }
    // A mocked poll is answered with an empty response, so no questions are left open.
    void HandleMocked() override { Answer({}); }
    void ReceivedResponseBody(const std::optional<Bytes>& bytes) override;

    const List<Box<TopicPoll>>& Polls() const { return polls_; }
    bool IsAnswered() const { return isAnswered_; }

  protected:
    // The questions are copied and polls_ stays, as Polls() is needed again when no answer comes.
    void PopulateRequest(PollReq& request) override { request.topics = polls_; }
    void HandleResponse(PollResp* response) override {
        // Set before the callback, so the flag already holds when it runs; a null response counts
        // as an answer with nothing told.
        isAnswered_ = true;
        answered_(response ? response->notifications : List<Box<TopicNotifications>>());
    }

  private:
    const List<Box<TopicPoll>> polls_;
    // Called without a test, so it must not be empty.
    const Answered answered_;
    bool isAnswered_ = false;
};

class SendNotificationCommand
    : public NotificationAudit<SendNotification, NotificationRpcType::SendNotification> {
  public:
    SendNotificationCommand(std::string topicId, Box<Notification> notification, OnRefused refused)
        : NotificationAudit(std::move(refused)),
          topicId_(std::move(topicId)),
          notification_(std::move(notification)) {}

  protected:
    void PopulateRequest(SendNotification& request) override;

  private:
    // Its own copy, as the topic may be removed before the command is sent.
    const std::string topicId_;
    const Box<Notification> notification_;
};

// Commands to follow a topic and to tell something there need a player who is logged in.
class SubscribeCommand : public NotificationAudit<Subscribe, NotificationRpcType::Subscribe> {
  public:
    SubscribeCommand(std::string topicId, OnRefused refused)
        : NotificationAudit(std::move(refused)), topicId_(std::move(topicId)) {}

  protected:
    void PopulateRequest(Subscribe& request) override;

  private:
    const std::string topicId_;
};

class UnsubscribeCommand : public NotificationAudit<Unsubscribe, NotificationRpcType::Unsubscribe> {
  public:
    // No handler is passed, so an error goes to the base class alone.
    explicit UnsubscribeCommand(std::string topicId) : topicId_(std::move(topicId)) {}

  protected:
    void PopulateRequest(Unsubscribe& request) override;

  private:
    const std::string topicId_;
};

}  // namespace grindle
