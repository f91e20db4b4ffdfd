/*
 * Keeps the entries of each chat channel, tells listeners about new ones and hands outgoing
 * messages to SendHandler. Send itself adds no entry.
 */
#include "social/chat/chat_channels.h"

#include <algorithm>

#include "foundation/core/enum_names.h"
#include "foundation/core/errors.h"

namespace grindle {

void ChatChannel::Add(const ChatEntry& entry) {
    entries_.push_back(entry);
    // Comes after storing, so that listeners already find the entry in Entries().
    Added.Dispatch(entry);
}

void ChatChannel::Clear() {
    ++clearIndex_;
    entries_.clear();
}

void ChatChannel::Send(const std::string& message) const {
    if (!SendHandler) {
        throw Error("Send handle not assigned for chat channel " + std::string(NameOf(Channel)));
    }
    SendHandler(message);
}

std::optional<DateTime> ChatChannel::CalculateLatestNotification() const {
    // Compares times, because the entries stand in order of arrival, which need not be that of
    // writing.
    const auto latest = std::ranges::max_element(entries_, {}, &ChatEntry::time);
    return latest == entries_.end() ? std::nullopt : std::optional(latest->time);
}

ChatChannel& ChatChannels::GetChannel(ChatChannelKey key) {
    // An existing channel is left untouched, and references to it stay valid while the map grows.
    return channelsByKey_.try_emplace(key, key).first->second;
}

ChatChannel* ChatChannels::FindAssociatedChannel(const NotificationTopic& topic) {
    for (auto& [key, channel] : channelsByKey_) {
        if (channel.IsTopicAssociated(topic)) return &channel;
    }
    return nullptr;
}

}  // namespace grindle
