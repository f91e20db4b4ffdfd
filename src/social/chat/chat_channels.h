#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "foundation/signals/signal.h"
#include "foundation/time/date_time.h"

namespace grindle {

class NotificationTopic;

enum class ChatChannelKey { Disabled, GlobalChat, GuildChat };

// An entry of a talk: what somebody has said, or what became of him.
struct ChatEntry {
    DateTime time;
    std::string name;
    uint32_t avatarId = 0;
    std::string text;
};

// One talk: what was said in the order in which it came, and how the player joins in.
class ChatChannel : public Live {
  public:
    explicit ChatChannel(ChatChannelKey key) : Channel(key) {}

    const ChatChannelKey Channel;
    Signal<const ChatEntry&> Added;
    std::function<void(const std::string& message)> SendHandler;

    // Topics whose notices belong to this talk.
    void AddTopicAssociation(const NotificationTopic& topic) { topics_.insert(&topic); }
    void RemoveTopicAssociation(const NotificationTopic& topic) { topics_.erase(&topic); }
    bool IsTopicAssociated(const NotificationTopic& topic) const {
        return topics_.contains(&topic);
    }

    const std::vector<ChatEntry>& Entries() const { return entries_; }
    void Add(const ChatEntry& entry);
    void Clear();
    // Grows with each Clear, so that whoever shows the entries knows that they are others.
    int ClearIndex() const { return clearIndex_; }

    // Says something; throws where nobody takes messages.
    void Send(const std::string& message) const;
    // When the newest entry was written; nothing without one.
    std::optional<DateTime> CalculateLatestNotification() const;

  private:
    std::set<const NotificationTopic*> topics_;
    std::vector<ChatEntry> entries_;
    int clearIndex_ = 0;
};

// The talks of a login session. Each exists from the moment in which it is first asked for.
class ChatChannels {
  public:
    ChatChannel& GetChannel(ChatChannelKey key);
    // The talk that a topic belongs to, or null.
    ChatChannel* FindAssociatedChannel(const NotificationTopic& topic);

  private:
    std::map<ChatChannelKey, ChatChannel> channelsByKey_;
};

}  // namespace grindle
