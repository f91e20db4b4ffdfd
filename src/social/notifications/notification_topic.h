#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "foundation/core/errors.h"
#include "foundation/core/live.h"
#include "net/backend/rpc/rpc.h"
#include "social/notifications/notifications.h"

namespace grindle {

class NotificationManager;

// How old news is to the player. All that is told today is told as live: whoever was away catches
// up with what he has missed.
enum class NotificationPeriod { Live, HistoricNotSeen, HistoricSeen };

// One topic that the player follows: the newest notices, the oldest first, and who wants to hear of
// them. Each notice counts once, by its id, whichever way it comes.
class NotificationTopic : public Live {
  public:
    static constexpr uint32_t kUsualFetchSize = 50;

    NotificationTopic(std::string id, size_t maxHistorySize, DateTime now)
        : LastPoll(now), id_(std::move(id)), maxHistorySize_(maxHistorySize) {}

    const std::string& Id() const { return id_; }
    size_t MaxHistorySize() const { return maxHistorySize_; }
    DateTime LastPoll;  // the end of the time that was asked for last
    DateTime LastSeen;  // for whoever shows the topic
    std::chrono::milliseconds PollInterval{0};
    std::chrono::milliseconds HistorySpan{0};  // what is asked for at first

    // Handles notices of only that very kind, with one handler for each. Throws for a second one. A
    // handler may take out what nobody is to keep.
    template <class T>
    void Register(std::function<void(T&, NotificationPeriod)> handler) {
        const bool isNew = handlers_
                               .emplace(&T::kType,
                                        [handler = std::move(handler)](Notification& told,
                                                                       NotificationPeriod period) {
                                            handler(static_cast<T&>(told), period);
                                        })
                               .second;
        if (!isNew) ThrowRegistered(T::kType.name);
    }

    const std::vector<Box<Notification>>& Notifications() const { return notifications_; }
    template <class T>
    std::vector<const T*> OfType() const {
        std::vector<const T*> found;
        for (const auto& each : notifications_) {
            if (const auto* wanted = As<T>(each.Get())) found.push_back(wanted);
        }
        return found;
    }
    // Takes out the oldest notice of a kind; none when there is none.
    template <class T>
    Box<T> Pop() {
        for (auto each = notifications_.begin(); each != notifications_.end(); ++each) {
            if (!As<T>(each->Get())) continue;
            Box<T> taken(std::move(static_cast<AnyBox&>(*each)));
            notifications_.erase(each);
            return taken;
        }
        return {};
    }
    void MarkSeen(DateTime lastSeen) { LastSeen = lastSeen; }

    // Sends a notice to all who follow the topic; shown here at once if wanted.
    template <class T>
    void Send(T notification, bool addImmediately) {
        SendBox(Box<Notification>(AnyBox(new T(std::move(notification)))), addImmediately);
    }

    // Whoever sends learns here why the service has not passed it on.
    std::function<void(const RpcError&)> OnRefused;

    // There was a gap: a time in which more may have been told than is asked for now.
    std::function<void()> OnGap;

    // Takes notices in the order in which they were told.
    void Take(const List<Box<Notification>>& told, NotificationPeriod period);

    Weak<NotificationManager> Manager;

  private:
    using Handler = std::function<void(Notification&, NotificationPeriod)>;
    void SendBox(const Box<Notification>& notification, bool addImmediately);
    void TakeOne(Box<Notification> notification, NotificationPeriod period);
    void Handle(Notification& notification, NotificationPeriod period) const;
    [[noreturn]] void ThrowRegistered(std::string_view type) const;

    const std::string id_;
    const size_t maxHistorySize_;
    std::map<const RecordType*, Handler> handlers_;
    std::vector<Box<Notification>> notifications_;
    std::set<std::string> seenIds_;
};

}  // namespace grindle
