#pragma once

#include <chrono>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "foundation/platform/clock.h"
#include "foundation/routines/tasklets.h"
#include "foundation/signals/connection.h"
#include "net/backend/gateway/network.h"
#include "social/notifications/notification_topic.h"

namespace grindle {

class NotificationService;
class PollNotificationsCommand;
class ServerTime;

// How news gets here: the service is asked again and again, or it tells by itself and is only asked
// for what was missed.
struct NotificationConfiguration {
    enum class NotificationMode { Polling, ServerPush };
    NotificationMode Mode = NotificationMode::Polling;
    double PollIntervalSeconds = 5;
};

// The topics that the player follows. What is asked for in one frame travels together.
class NotificationManager : public Live {
  public:
    static constexpr const char* LOG_CH = "notifications";

    NotificationManager(ITaskletRunner& runner, NotificationConfiguration configuration,
                        NotificationService& service, const ServerTime& time,
                        const Clock& deviceClock = SystemClock());

    // To be called once, when the service is registered.
    void Start(INetwork& network);
    void Stop();  // ends the asking; topics and handlers stay

    // Follows a topic; the same one again for a topic that is followed already.
    using TopicPtr = std::shared_ptr<NotificationTopic>;
    TopicPtr AddTopic(const std::string& topicId, std::chrono::milliseconds historySpan = {},
                      size_t maxHistorySize = 0);
    void RemoveTopic(const std::string& topicId);
    void SendNotification(NotificationTopic& topic, const Box<Notification>& notification);

    bool Enabled = true;

  private:
    bool IsPushed() const;
    bool IsAsking() const;
    void Follow(const std::string& topicId);
    void FollowRest();
    void TryLater();
    Routine TryAgain();
    bool IsResting() const { return later_ && !later_->Finished(); }
    void FetchHistory(NotificationTopic& topic, std::chrono::milliseconds span, size_t size);
    void QueuePoll(NotificationTopic& topic, DateTime from, bool includeOnline, size_t fetchSize);
    void PollAtEndOfFrame();
    Routine PollNextTick();
    Routine KeepPolling();
    void Poll();
    Routine TakeBackUnlessAnswered(std::shared_ptr<PollNotificationsCommand> asked);
    void OnAnswered(const List<Box<TopicNotifications>>& told);
    void Deliver(const TopicNotifications& told);
    void OnPushed(const NetworkResponse& message);
    void Resubscribe(UtcTime lastMessage);
    void AskAfterSilence(NotificationTopic& topic);

    ITaskletRunner& runner_;
    const NotificationConfiguration configuration_;
    NotificationService& service_;
    const ServerTime& time_;
    const Clock& deviceClock_;  // the connection counts by it
    std::map<std::string, TopicPtr> topics_;
    List<Box<TopicPoll>> queued_;
    std::shared_ptr<PollNotificationsCommand> asked_;
    std::set<std::string> unfollowed_;  // topics that the service has yet to hear of
    TaskletPtr polling_;
    TaskletPtr later_;
    double pause_;  // before the next attempt at what has failed
    TaskletPtr nextTick_;
    Connection pushes_;
    Connection returns_;
};

}  // namespace grindle
