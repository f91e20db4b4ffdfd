/*
 * Keeps a bounded history of notices in order of time and hands each new one to the handler for
 * its kind. Take sorts a batch and feeds it to TakeOne, which drops ids it has met, calls the
 * handler and only then stores the notice. SendBox can go through the same TakeOne, so a notice
 * shown at once is dropped if it comes back under the same id.
 */
#include "social/notifications/notification_topic.h"

#include <algorithm>

#include "foundation/logging/logger.h"
#include "social/notifications/notification_manager.h"

namespace grindle {
namespace {

// Sorts notices by time; equal times keep their order.
template <class List>
void SortByTime(List& notifications) {
    std::stable_sort(notifications.begin(), notifications.end(), [](const auto& a, const auto& b) {
        return a->timestampMsecs < b->timestampMsecs;
    });
}

}  // namespace

void NotificationTopic::ThrowRegistered(std::string_view type) const {
    throw ArgumentError("Handler already registered " + id_ + " type " + std::string(type));
}

// Without a manager the notice goes nowhere else, but it is still shown here if that was asked
// for.
void NotificationTopic::SendBox(const Box<Notification>& notification, bool addImmediately) {
    if (addImmediately) TakeOne(notification, NotificationPeriod::Live);
    if (Manager) Manager->SendNotification(*this, notification);
}

void NotificationTopic::Take(const List<Box<Notification>>& told, NotificationPeriod period) {
    std::vector<Box<Notification>> sorted;
    for (const auto& each : told) {
        if (each) sorted.push_back(each);
    }
    SortByTime(sorted);
    for (const auto& each : sorted) TakeOne(each, period);
}

void NotificationTopic::TakeOne(Box<Notification> notification, NotificationPeriod period) {
    // The id is noted before the handler runs, and it stays after the notice has left the history,
    // so an old notice cannot come in again.
    if (!seenIds_.insert(notification->id).second) return;
    Handle(*notification, period);
    notifications_.push_back(std::move(notification));
    SortByTime(notifications_);
    // The list is sorted by now, so the front holds the oldest: with room for 50 and 51 notices,
    // the first one goes. A late notice with an old time can thus be handled and dropped at once.
    if (notifications_.size() > maxHistorySize_) {
        notifications_.erase(notifications_.begin(), notifications_.end() - maxHistorySize_);
    }
}

// A handler that fails costs nobody the rest.
void NotificationTopic::Handle(Notification& notification, NotificationPeriod period) const {
    // Looked up by the address of the exact type, so a derived kind does not reach the handler of
    // its base.
    const auto handler = handlers_.find(&notification.Type());
    if (handler == handlers_.end()) return;
    try {
        handler->second(notification, period);
    } catch (const std::exception& error) {
        Logger::ErrorCh(NotificationManager::LOG_CH, Logger::CreateErrorHash(error.what()),
                        "A notice could not be handled:", notification.Type().name, error.what());
    }
}

}  // namespace grindle
