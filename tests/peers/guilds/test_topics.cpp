#include "peers/guilds/test_topics.h"

#include <algorithm>

#include "foundation/random/guid.h"
#include "foundation/time/server_time.h"

namespace grindle {

void TestTopics::Follow(const std::string& topic, const std::string& varnel) {
    topics_[topic].followers.insert(varnel);
}
void TestTopics::Leave(const std::string& topic, const std::string& varnel) {
    topics_[topic].followers.erase(varnel);
}

void TestTopics::TellBox(const std::string& id, Box<Notification> notice) {
    const int64_t now = DateTimeToUnixMs(ServerTime().GetCurrentTime());
    if (notice->id.empty()) notice->id = NewGuid();
    if (notice->timestampMsecs == 0) notice->timestampMsecs = now;
    Topic& topic = topics_[id];
    const bool isKnown = std::ranges::any_of(
        topic.told, [&](const Told& told) { return told.notice->id == notice->id; });
    if (isKnown) return;
    TopicNotifications push;
    push.topicId = id;
    push.notifications.push_back(notice);
    topic.told.push_back({now, std::move(notice)});
    for (const std::string& varnel : topic.followers) gateway_.Push(varnel, id, push.ToBytes());
}

TopicNotifications TestTopics::Answer(const TopicPoll& poll) const {
    TopicNotifications answer;
    answer.topicId = poll.topicId;
    answer.fromMsecs = poll.fromMsecs;
    answer.untilMsecs = poll.untilMsecs;
    const auto topic = topics_.find(poll.topicId);
    if (topic == topics_.end()) return answer;
    for (const Told& told : topic->second.told) {
        const bool isAskedFor = told.time >= poll.fromMsecs && told.time < poll.untilMsecs;
        if (isAskedFor) answer.notifications.push_back(told.notice);
    }
    const size_t count = answer.notifications.size();
    const size_t tooMany = count > poll.fetchSize ? count - poll.fetchSize : 0;
    answer.notifications.erase(answer.notifications.begin(),
                               answer.notifications.begin() + static_cast<ptrdiff_t>(tooMany));
    return answer;
}

TestNotificationService::TestNotificationService(TestTopics& topics, const Switches& switches) {
    On<PollReq, PollResp>(NotificationRpcType::Poll,
                          [&](const PollReq& request, const TestAccount&) {
                              PollResp answer;
                              for (const auto& poll : request.topics) {
                                  TopicNotifications told = topics.Answer(*poll);
                                  if (switches.Of(Name()).newestFirst)
                                      std::ranges::reverse(told.notifications);
                                  answer.notifications.emplace_back(std::move(told));
                              }
                              return answer;
                          });
    On<SendNotification>(NotificationRpcType::SendNotification,
                         [&topics](const SendNotification& request, const TestAccount&) {
                             if (request.notification) {
                                 topics.TellBox(request.topicId, request.notification);
                             }
                         });
    On<Subscribe>(NotificationRpcType::Subscribe,
                  [&topics](const Subscribe& request, const TestAccount& player) {
                      topics.Follow(request.topicId, player.varnel);
                  });
    On<Unsubscribe>(NotificationRpcType::Unsubscribe,
                    [&topics](const Unsubscribe& request, const TestAccount& player) {
                        topics.Leave(request.topicId, player.varnel);
                    });
}

}  // namespace grindle
