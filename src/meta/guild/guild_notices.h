#pragma once

namespace grindle {

class ChatChannels;
class NotificationTopic;
class PlayerProfile;

// Guild notices, and what becomes of them. Whoever takes them outlives the topic.

// The guild, its members and its season follow what the others do.
void FollowGuild(NotificationTopic& topic, PlayerProfile& profile);
// Messages, and who joined and left, go to the channel that the topic belongs to.
void FollowChat(NotificationTopic& topic, ChatChannels& channels);

}  // namespace grindle
