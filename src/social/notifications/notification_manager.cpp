/*
 * Follows topics and hands what is told on them to their NotificationTopic, by repeated polls or
 * by pushes with polls for the gaps. Questions gather in queued_, one for each topic, and Poll
 * sends them as a single command, never while an earlier one still waits. Answers come through
 * OnAnswered and pushed messages through OnPushed, and both end in Deliver. A command that ends
 * without an answer puts its questions back. Failed polls and refused subscriptions share one
 * growing pause, run by TryAgain.
 */
#include "social/notifications/notification_manager.h"

#include <algorithm>
#include <utility>

#include "foundation/logging/logger.h"
#include "foundation/time/server_time.h"
#include "social/notifications/notification_service.h"

namespace grindle {

using std::chrono::milliseconds;
using namespace std::chrono_literals;

namespace {

// Topics are asked for ahead: pushes begin when the service has noted who follows one, and what is
// told until then would be lost if the time that is asked for ended now.
constexpr auto kUntilFollowed = 60s;
// How late the last message before a loss may have been: what was told behind it is lost as well.
constexpr auto kSlowestMessage = 10s;
// Seconds before a failed request is tried again: 5, 10, 20, 40 and then 40 each time, until an
// answered poll brings back 5.
constexpr double kShortestPause = 5;
constexpr double kLongestPause = 40;

}  // namespace

// The runner, the service and both clocks are held by reference and must outlive the manager; the
// configuration is copied, so its mode is fixed from here on.
NotificationManager::NotificationManager(ITaskletRunner& runner,
                                         NotificationConfiguration configuration,
                                         NotificationService& service, const ServerTime& time,
                                         const Clock& deviceClock)
    : runner_(runner),
      configuration_(configuration),
      service_(service),
      time_(time),
      deviceClock_(deviceClock),
      pause_(kShortestPause) {}

bool NotificationManager::IsPushed() const {
    return configuration_.Mode == NotificationConfiguration::NotificationMode::ServerPush;
}

void NotificationManager::Start(INetwork& network) {
    if (!Enabled) return Logger::WarnCh(LOG_CH, "notifications disabled");
    if (IsPushed()) {
        pushes_ =
            Connection(network.OnPushMessageReceived, Bind<&NotificationManager::OnPushed>(this));
    } else if (!polling_ || polling_->Finished()) {
        polling_ = runner_.StartTasklet(KeepPolling());
    }
    returns_ = Connection(network.OnNetworkConnectedAfterRetry,
                          Bind<&NotificationManager::Resubscribe>(this));
    Logger::DebugCh(LOG_CH, "notifications started");
}

void NotificationManager::Stop() {
    // polling_ is left null, so a later Start begins a new loop.
    runner_.StopTasklet(std::exchange(polling_, nullptr));
    Logger::WarnCh(LOG_CH, "notifications stopped");
}

// --- Topics

NotificationManager::TopicPtr NotificationManager::AddTopic(const std::string& topicId,
                                                            milliseconds historySpan,
                                                            size_t maxHistorySize) {
    if (const auto known = topics_.find(topicId); known != topics_.end()) {
        Logger::WarnCh(LOG_CH, "already subscribed", topicId);
        // The span and size of this second call are ignored.
        return known->second;
    }
    const auto topic =
        std::make_shared<NotificationTopic>(topicId, maxHistorySize, time_.GetCurrentTime());
    topic->HistorySpan = historySpan;
    topic->Manager = this;
    topics_.emplace(topicId, topic);
    Follow(topicId);
    Logger::DebugCh(LOG_CH, "added topic", topicId);
    if (historySpan.count() > 0) {
        FetchHistory(*topic, historySpan, maxHistorySize);
        PollAtEndOfFrame();
    }
    return topic;
}

void NotificationManager::Follow(const std::string& topicId) {
    // Only pushes need the service to know the follower; in polling mode Poll asks for each topic
    // by itself.
    if (!IsPushed() || !Enabled) return;
    service_.Queue(std::make_shared<SubscribeCommand>(
        topicId, [self = Weak<NotificationManager>(this), topicId](const RpcError&) {
            if (!self) return;
            self->unfollowed_.insert(topicId);
            self->TryLater();
        }));
}

void NotificationManager::RemoveTopic(const std::string& topicId) {
    const auto known = topics_.find(topicId);
    if (known == topics_.end()) {
        return Logger::WarnCh(LOG_CH, "topic not subscribed, cannot remove", topicId);
    }
    // Queued before the erase, as topicId may refer to the topic's own id, which can go with it. A
    // refusal is not followed up here; later messages for the topic end in Deliver, which drops
    // them.
    service_.Queue(std::make_shared<UnsubscribeCommand>(topicId));
    topics_.erase(known);
}

void NotificationManager::SendNotification(NotificationTopic& topic,
                                           const Box<Notification>& notification) {
    service_.Queue(std::make_shared<SendNotificationCommand>(
        topic.Id(), notification,
        [self = Weak<NotificationManager>(this),
         topic = Weak<NotificationTopic>(&topic)](const RpcError& error) {
            if (topic && topic->OnRefused) topic->OnRefused(error);
            // The handler above may have removed the topic, so it is tested again. Only codes
            // below zero lead to another poll.
            if (self && topic && error.code < 0) self->AskAfterSilence(*topic.Get());
        }));
}

// Asks again after silence, until the service answers, and with what was told meanwhile.
void NotificationManager::AskAfterSilence(NotificationTopic& topic) {
    FetchHistory(topic, kUntilFollowed, NotificationTopic::kUsualFetchSize);
    TryLater();
}

// --- Asking

void NotificationManager::FetchHistory(NotificationTopic& topic, milliseconds span, size_t size) {
    QueuePoll(topic, time_.GetCurrentTime() - span, false, size);
}

void NotificationManager::QueuePoll(NotificationTopic& topic, DateTime from, bool includeOnline,
                                    size_t fetchSize) {
    if (!Enabled) return Logger::WarnCh(LOG_CH, "notifications disabled");
    // Counts as asked from now on, so the topic is not due again until its PollInterval has
    // passed, even if the question still waits in queued_.
    topic.LastPoll = time_.GetCurrentTime();
    auto queued = std::ranges::find(queued_, topic.Id(), [](auto& poll) { return poll->topicId; });
    const bool isNew = queued == queued_.end();
    if (isNew) queued = queued_.insert(queued_.end(), Box<TopicPoll>(TopicPoll()));
    TopicPoll& poll = **queued;
    poll.topicId = topic.Id();
    const int64_t fromMs = DateTimeToUnixMs(from);
    // A topic has one question at a time, so a second widens the first: from 90000 with size 20
    // and from 50000 with size 10 become from 50000 with size 20. includeOnline is taken from the
    // newer one.
    poll.fromMsecs = isNew ? fromMs : std::min(poll.fromMsecs, fromMs);
    poll.includeOnline = includeOnline;
    const auto size = static_cast<uint32_t>(fetchSize);
    poll.fetchSize = isNew ? size : std::max(poll.fetchSize, size);
}

void NotificationManager::PollAtEndOfFrame() {
    // One tasklet serves the whole frame: three topics added in it with a history can share a
    // single command with three questions.
    if (!nextTick_ || nextTick_->Finished()) nextTick_ = runner_.StartTasklet(PollNextTick());
}

Routine NotificationManager::PollNextTick() {
    co_await EndOfFrame{};
    Poll();
}

Routine NotificationManager::KeepPolling() {
    while (true) {
        // This interval only sets how often topics are looked at. With 5 seconds here, a topic
        // whose PollInterval is 12 seconds is passed over at 5 and 10 and asked for at 15.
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
            // LastPoll goes in by value, since QueuePoll sets it to now before it uses the start.
            QueuePoll(*topic, topic->LastPoll, true, NotificationTopic::kUsualFetchSize);
        }
    }
    if (queued_.empty()) return;
    // Times are set only now, as the questions may have waited long for an earlier answer.
    const DateTime until = time_.GetCurrentTime() + (IsPushed() ? kUntilFollowed : 0s);
    for (auto& poll : queued_) poll->untilMsecs = DateTimeToUnixMs(until);
    // queued_ is emptied with the sending, so that questions asked while this command is under way
    // gather for the next one.
    asked_ = std::make_shared<PollNotificationsCommand>(
        std::exchange(queued_, {}),
        [self = Weak<NotificationManager>(this)](const List<Box<TopicNotifications>>& told) {
            if (self) self->OnAnswered(told);
        });
    service_.Execute(asked_);
    runner_.StartTasklet(TakeBackUnlessAnswered(asked_));
}

// Questions without an answer are asked again, as nobody else asks for that time once more.
Routine NotificationManager::TakeBackUnlessAnswered(
    std::shared_ptr<PollNotificationsCommand> asked) {
    // The parameter is a copy of the pointer, held in the coroutine frame, so the command outlives
    // a later Poll that replaces asked_.
    co_await asked;
    if (asked->IsAnswered()) {
        pause_ = kShortestPause;
        co_return;
    }
    for (const auto& poll : asked->Polls()) {
        const auto topic = topics_.find(poll->topicId);
        if (topic == topics_.end()) continue;
        // If the topic was queued again meanwhile, the earlier start wins, so no stretch of time
        // drops out. The end is set anew by the next Poll.
        QueuePoll(*topic->second, poll->from(), poll->includeOnline, poll->fetchSize);
    }
    TryLater();
}

void NotificationManager::TryLater() {
    // A pause that already runs serves later failures too, so two close together do not double it
    // twice.
    if (!IsResting()) later_ = runner_.StartTasklet(TryAgain());
}

void NotificationManager::FollowRest() {
    // Swapped out first, as a refusal puts its topic back into the set, which must not change
    // under the loop. Topics removed meanwhile drop out here.
    for (const std::string& topic : std::exchange(unfollowed_, {})) {
        if (topics_.contains(topic)) Follow(topic);
    }
}

Routine NotificationManager::TryAgain() {
    // Waits the old pause and stores the doubled one: 5 now and 10 for the next failure, never
    // above 40.
    co_await RealSeconds{std::exchange(pause_, std::min(2 * pause_, kLongestPause))};
    FollowRest();
    Poll();
}

// --- News

void NotificationManager::OnAnswered(const List<Box<TopicNotifications>>& told) {
    for (const auto& each : told) {
        if (each) Deliver(*each);
    }
    // During a pause TryAgain will do this; subscribing now would cut the wait short.
    if (!IsResting()) FollowRest();
    // Poll turns questions away while a command is waiting, so what was queued meanwhile is sent
    // from here.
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
        Deliver(ReadTopicNotifications(message.payload));
    } catch (const Error& error) {
        Logger::WarnCh(LOG_CH, "A pushed message cannot be read:", error.what());
    }
}

// A lost connection: how long it was gone is measured on the device's own clock. Before its first
// message a topic asks for all that it wants. A new connection is no reason to ask anew what has
// just been refused, or the two would keep each other up.
void NotificationManager::Resubscribe(UtcTime lastMessage) {
    const auto gone = std::chrono::duration_cast<milliseconds>(deviceClock_.UtcNow() - lastMessage);
    const bool isKnown = lastMessage != UtcTime();
    Logger::DebugCh(LOG_CH, "Resubscribing", topics_.size(), "Topics With History", gone.count());
    for (const auto& [id, topic] : topics_) {
        const size_t size = topic->MaxHistorySize() > 0 ? topic->MaxHistorySize()
                                                        : NotificationTopic::kUsualFetchSize;
        // With the last message 30 seconds ago this asks for the last 40. Without an earlier
        // message lastMessage is a default UtcTime and gone has no meaning, hence HistorySpan.
        FetchHistory(*topic, isKnown ? gone + kSlowestMessage : topic->HistorySpan, size);
        unfollowed_.insert(id);
        if (topic->OnGap) topic->OnGap();
    }
    // The running command or pause will subscribe and poll when it ends: OnAnswered does so, and
    // TryAgain after a failure.
    if (IsAsking() || IsResting()) return;
    FollowRest();
    PollAtEndOfFrame();
}

}  // namespace grindle
