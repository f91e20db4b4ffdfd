#include "social/notifications/notification_manager.h"

#include <algorithm>
#include <utility>

#include "foundation/logging/logger.h"
#include "foundation/time/server_time.h"
#include "social/notifications/notification_service.h"

namespace grindle {

using std::chrono::milliseconds;

NotificationManager::NotificationManager(ITaskletRunner& runner,
                                         NotificationConfiguration configuration,
                                         NotificationService& service, const ServerTime& time,
                                         const Clock& deviceClock)
    : runner_(runner),
      configuration_(configuration),
      service_(service),
      time_(time),
      deviceClock_(deviceClock) {}

bool NotificationManager::IsPushed() const {
    return configuration_.Mode == NotificationConfiguration::NotificationMode::ServerPush;
}

void NotificationManager::Start(INetwork& network) {
    if (!Enabled) return Logger::WarnCh(LOG_CH, "notifications disabled");
    if (IsPushed()) {
        pushes_ = Connection(network.OnPushMessageReceived,
                             Bind<&NotificationManager::OnPushed>(this));
    } else if (!polling_ || polling_->Finished()) {
        polling_ = runner_.StartTasklet(KeepPolling());
    }
    returns_ = Connection(network.OnNetworkConnectedAfterRetry,
                          Bind<&NotificationManager::Resubscribe>(this));
    Logger::DebugCh(LOG_CH, "notifications started");
}

void NotificationManager::Stop() {
    runner_.StopTasklet(std::exchange(polling_, nullptr));
    Logger::WarnCh(LOG_CH, "notifications stopped");
}

// --- Topics

NotificationManager::TopicPtr NotificationManager::AddTopic(const std::string& topicId,
                                                            milliseconds historySpan,
                                                            size_t maxHistorySize) {
    if (const auto known = topics_.find(topicId); known != topics_.end()) {
        Logger::WarnCh(LOG_CH, "already subscribed", topicId);
        return known->second;
    }
    const auto topic =
        std::make_shared<NotificationTopic>(topicId, maxHistorySize, time_.GetCurrentTime());
    topic->HistorySpan = historySpan;
    topic->Manager = this;
    Follow(*topic);  // what throws has not been followed
    topics_.emplace(topicId, topic);
    Logger::DebugCh(LOG_CH, "added topic", topicId);
    if (historySpan.count() > 0) {
        FetchHistory(*topic, historySpan, maxHistorySize);
        PollAtEndOfFrame();
    }
    return topic;
}

void NotificationManager::Follow(NotificationTopic& topic) {
    if (IsPushed() && Enabled) service_.Queue(std::make_shared<SubscribeCommand>(topic.Id()));
}

void NotificationManager::RemoveTopic(const std::string& topicId) {
    const auto known = topics_.find(topicId);
    if (known == topics_.end()) {
        return Logger::WarnCh(LOG_CH, "topic not subscribed, cannot remove", topicId);
    }
    service_.Queue(std::make_shared<UnsubscribeCommand>(topicId));
    topics_.erase(known);
}

void NotificationManager::SendNotification(const std::string& topicId,
                                           const Box<Notification>& notification) {
    service_.Queue(std::make_shared<SendNotificationCommand>(topicId, notification));
}

// --- Asking

void NotificationManager::FetchHistory(NotificationTopic& topic, milliseconds span, size_t size) {
    QueuePoll(topic, time_.GetCurrentTime() - span, false, size);
}

void NotificationManager::QueuePoll(NotificationTopic& topic, DateTime from, bool includeOnline,
                                    size_t fetchSize) {
    if (!Enabled) return Logger::WarnCh(LOG_CH, "notifications disabled");
    topic.LastPoll = time_.GetCurrentTime();
    TopicPoll poll;
    poll.topicId = topic.Id();
    poll.fromMsecs = DateTimeToUnixMs(from);
    poll.untilMsecs = DateTimeToUnixMs(topic.LastPoll);
    poll.includeOnline = includeOnline;
    poll.fetchSize = static_cast<uint32_t>(fetchSize);
    queued_.emplace_back(std::move(poll));
}

void NotificationManager::PollAtEndOfFrame() {
    if (!nextTick_ || nextTick_->Finished()) nextTick_ = runner_.StartTasklet(PollNextTick());
}

Routine NotificationManager::PollNextTick() {
    co_await EndOfFrame{};
    Poll();
}

Routine NotificationManager::KeepPolling() {
    while (true) {
        Poll();
        co_await Seconds{configuration_.PollIntervalSeconds};
    }
}

// An answer that never came does not keep anybody from asking again.
bool NotificationManager::IsAsking() const {
    return asked_ && asked_->IsWaiting();
}

void NotificationManager::Poll() {
    if (!Enabled) return;
    if (IsAsking()) return Logger::DebugCh(LOG_CH, "Already polling. skipping");
    if (!IsPushed()) {
        for (const auto& [id, topic] : topics_) {
            const bool isQueued = std::ranges::any_of(
                queued_, [&](const auto& poll) { return poll->topicId == topic->Id(); });
            const bool isDue = time_.GetCurrentTime() - topic->LastPoll > topic->PollInterval;
            if (isQueued || !isDue) continue;
            QueuePoll(*topic, topic->LastPoll, true, NotificationTopic::kUsualFetchSize);
        }
    }
    if (queued_.empty()) return;
    asked_ = std::make_shared<PollNotificationsCommand>(
        std::exchange(queued_, {}),
        [self = Weak<NotificationManager>(this)](const List<Box<TopicNotifications>>& told) {
            if (self) self->OnAnswered(told);
        });
    service_.Execute(asked_);
    runner_.StartTasklet(AskAgain(asked_));
}

// Nobody else asks for that time once more.
Routine NotificationManager::AskAgain(std::shared_ptr<PollNotificationsCommand> asked) {
    constexpr double kPause = 5;
    co_await asked;
    if (asked->IsAnswered()) co_return;
    co_await RealSeconds{kPause};
    for (const auto& poll : asked->Polls()) {
        if (topics_.contains(poll->topicId)) queued_.push_back(poll);
    }
    Poll();
}

// --- News

void NotificationManager::OnAnswered(const List<Box<TopicNotifications>>& told) {
    for (const auto& each : told) {
        if (each) Deliver(*each);
    }
    if (!queued_.empty()) PollAtEndOfFrame();
}

void NotificationManager::Deliver(const TopicNotifications& told) {
    const auto topic = topics_.find(told.topicId);
    if (topic == topics_.end()) {
        return Logger::DebugCh(LOG_CH, "Received topic notifications but no topic registered",
                               told.topicId);
    }
    const TopicPtr kept = topic->second;  // a handler may leave the topic
    kept->Take(told.notifications, NotificationPeriod::Live);
}

void NotificationManager::OnPushed(const NetworkResponse& message) {
    try {
        Deliver(*FromBytes<TopicNotifications>(message.payload));
    } catch (const Error& error) {
        Logger::WarnCh(LOG_CH, "A pushed message cannot be read:", error.what());
    }
}

// How long the connection was gone is measured on the device's own clock. Before its first message
// a topic asks for all that it wants.
void NotificationManager::Resubscribe(UtcTime lastMessage) {
    const auto gone = std::chrono::duration_cast<milliseconds>(deviceClock_.UtcNow() - lastMessage);
    const bool isKnown = lastMessage != UtcTime();
    Logger::DebugCh(LOG_CH, "Resubscribing", topics_.size(), "Topics With History", gone.count());
    for (const auto& [id, topic] : topics_) {
        const size_t size = topic->MaxHistorySize() > 0 ? topic->MaxHistorySize()
                                                        : NotificationTopic::kUsualFetchSize;
        FetchHistory(*topic, isKnown ? gone : topic->HistorySpan, size);
        try {
            Follow(*topic);
        } catch (const Error& error) {
            Logger::WarnCh(LOG_CH, "Cannot follow", topic->Id(), error.what());
        }
    }
    PollAtEndOfFrame();
}

}  // namespace grindle
