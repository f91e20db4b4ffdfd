/*
 * Keeps the player subscribed to the notification topics of the guild he is in and sends what he
 * writes in its chat. Each GuildChanged leads to OnGuildChanged, which drops the old topics,
 * empties the chat channel and connects new ones to it. The topic pointers are null while there is
 * no guild, and sending depends on that.
 */
#include "meta/guild/user_guild_notifications_manager.h"

#include <utility>

#include "engine/container/container.h"
#include "foundation/random/guid.h"
#include "foundation/text/qz_lang.h"
#include "foundation/time/server_time.h"
#include "meta/guild/game_notification_service.h"
#include "meta/guild/guild_call.h"
#include "meta/guild/guild_notices.h"
#include "meta/guild/player_guild.h"
#include "meta/profile/user_profile.h"
#include "social/chat/chat_channels.h"

namespace grindle {
namespace {

constexpr std::chrono::seconds kGuildHistory{10};
constexpr size_t kMostGuildHistory = 10;
constexpr std::chrono::days kChatHistory{15};
constexpr size_t kMostChatHistory = 50;

}  // namespace

void UserGuildNotificationsManager::Inject(Container& session) {
    session.Get(notificationService_, chatChannels_, user_);
    PlayerGuild& guild = user_->Profile.Guild;
    guild.GuildChanged.Add(Bind<&UserGuildNotificationsManager::OnGuildChanged>(this));
    // The signal tells only of later changes, so a guild that is already known is taken up here.
    OnGuildChanged(guild.Alliance());
}

// Built from the id alone, guild 42 giving alliance_42, so OnGuildChanged can tell from a topic
// whether it belongs to the guild.
std::string UserGuildNotificationsManager::GetGuildSyncChannelId(const Guild& guild) {
    return "alliance_" + guild.Id();
}
std::string UserGuildNotificationsManager::GetGuildChatChannelId(const Guild& guild) {
    return "chat_" + guild.Id();
}

void UserGuildNotificationsManager::OnGuildChanged(Guild* guild) {
    // A login brings a new object for the same guild. The topics then stay, and the chat is not
    // emptied.
    if (guild && guildSyncTopic_ && guildSyncTopic_->Id() == GetGuildSyncChannelId(*guild)) return;
    ChatChannel& chat = chatChannels_->GetChannel(ChatChannelKey::GuildChat);
    // Must come before Leave, which sets the pointer to null.
    if (guildChatTopic_) chat.RemoveTopicAssociation(*guildChatTopic_);
    Leave(guildSyncTopic_);
    Leave(guildChatTopic_);
    chat.Clear();
    if (!guild) return;
    NotificationManager& topics = notificationService_->Manager();
    guildSyncTopic_ =
        topics.AddTopic(GetGuildSyncChannelId(*guild), kGuildHistory, kMostGuildHistory);
    FollowGuild(*guildSyncTopic_, user_->Profile);
    // Held weakly, as the handler may be called when the guild object is gone.
    guildSyncTopic_->OnGap = [guild = Weak(guild)] {
        if (guild) guild->OutdateMembers();
    };
    guildChatTopic_ =
        topics.AddTopic(GetGuildChatChannelId(*guild), kChatHistory, kMostChatHistory);
    FollowChat(*guildChatTopic_, *chatChannels_);
    // A refusal becomes an entry in the chat itself. Negative codes leave open whether the message
    // went out: -1 reads as perhaps not sent, 5 as not sent.
    guildChatTopic_->OnRefused = [&chat](const RpcError& error) {
        chat.Add({.time = ServerTime::Now(),
                  .name = error.code < 0 ? QZLang::Tran("chat-unsure", "Perhaps not sent")
                                         : QZLang::Tran("chat-not-sent", "Not sent"),
                  .text = GuildCall::TextFor(error.code, error.message)});
    };
    chat.SendHandler = [this](const std::string& message) { SendGuildChatHandle(message); };
    chat.AddTopicAssociation(*guildChatTopic_);
}

void UserGuildNotificationsManager::Leave(TopicPtr& topic) {
    // The member is null before RemoveTopic runs, while the temporary pointer keeps the topic, and
    // so its id, alive until the call is over.
    if (topic) notificationService_->Manager().RemoveTopic(std::exchange(topic, nullptr)->Id());
}

// Sends a message. Others learn who the player is, but nothing that would let them in as him.
void UserGuildNotificationsManager::SendGuildChatHandle(const std::string& message) {
    // The channel keeps its SendHandler after the player has left a guild, so a message can still
    // come in without a topic.
    if (!guildChatTopic_) return;
    PlayerProfile& profile = user_->Profile;
    ChatNotification chat;
    chat.id = NewGuid();
    PlayerBasicInfoTO& player = chat.player.Make();
    player.varnel = profile.Varnel();
    player.name = profile.Name();
    player.avatarId = profile.AvatarId();
    chat.message = message;
    // Server time, as for the entries about refusals, so that a wrong clock on the device does not
    // misplace the message.
    chat.timestampMsecs = ServerTime::NowMs();
    guildChatTopic_->Send(std::move(chat), true);
    notificationService_->Flush();
}

}  // namespace grindle
