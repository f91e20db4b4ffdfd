#pragma once

#include <memory>
#include <string>

#include "foundation/core/live.h"

namespace grindle {

class ChatChannels;
class Container;
class GameNotificationService;
class Guild;
class NotificationTopic;
class UserProfile;

// Follows the two topics of the player's guild, whichever that is: one about its members and its
// season, one with what they talk about.
class UserGuildNotificationsManager : public Live {
  public:
    void Inject(Container& session);

    static std::string GetGuildSyncChannelId(const Guild& guild);
    static std::string GetGuildChatChannelId(const Guild& guild);

  private:
    using TopicPtr = std::shared_ptr<NotificationTopic>;

    void OnGuildChanged(Guild* guild);
    void Leave(TopicPtr& topic);
    void SendGuildChatHandle(const std::string& message);

    GameNotificationService* notificationService_ = nullptr;
    ChatChannels* chatChannels_ = nullptr;
    UserProfile* user_ = nullptr;
    TopicPtr guildSyncTopic_;
    TopicPtr guildChatTopic_;
};

}  // namespace grindle
