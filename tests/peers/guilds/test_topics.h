#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "peers/gateway/test_gateway.h"
#include "social/notifications/notification_calls.h"
#include "social/notifications/notifications.h"

namespace grindle {

// What was told on each topic, and who wants to hear of it at once.
class TestTopics {
  public:
    explicit TestTopics(TestGateway& gateway) : gateway_(gateway) {}

    void Follow(const std::string& topic, const std::string& varnel);
    void Leave(const std::string& topic, const std::string& varnel);

    // Tells all who follow, now and later; once for each id.
    template <class T>
    void Tell(const std::string& topic, T notice) {
        TellBox(topic, Box<Notification>(AnyBox(new T(std::move(notice)))));
    }
    void TellBox(const std::string& topic, Box<Notification> notice);
    // The newest notices that came in the time asked for, the oldest first.
    TopicNotifications Answer(const TopicPoll& poll) const;

  private:
    struct Told {
        int64_t time;  // when it came, whatever its sender says
        Box<Notification> notice;
    };
    struct Topic {
        std::set<std::string> followers;
        std::vector<Told> told;
    };

    TestGateway& gateway_;
    std::map<std::string, Topic> topics_;
};

class TestNotificationService : public BatchedService {
  public:
    TestNotificationService(TestTopics& topics, const Switches& switches);
    std::string Name() const override { return "notificationservice"; }
};

}  // namespace grindle
