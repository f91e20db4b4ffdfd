/*
 * Binds handlers to a topic, so that notices change the guild, its seasons and the chat.
 * FollowGuild and FollowChat only register; the work is done when the topic delivers a notice. The
 * handlers keep references to the profile, the channels and, for chat, the topic itself, so these
 * must live as long as a notice can arrive. Joining and leaving are followed by both functions,
 * once for the list of members and once for a line in the chat.
 */
#include "meta/guild/guild_notices.h"

#include <algorithm>

#include "config/rules/text_limits.h"
#include "config/transfer/profile.h"
#include "foundation/logging/logger.h"
#include "foundation/text/character_classes.h"
#include "foundation/text/qz_lang.h"
#include "foundation/time/server_time.h"
#include "meta/guild/player_guild.h"
#include "meta/guild/player_guild_seasons.h"
#include "meta/profile/player_profile.h"
#include "social/chat/chat_channels.h"
#include "social/notifications/notification_topic.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "notifications";

template <class Notice>
using Action = std::function<void(const Notice&)>;

// Drops the period that the topic passes along, so handlers bound this way cannot tell notices of
// one period from those of another.
template <class Notice>
void On(NotificationTopic& topic, Action<Notice> action) {
    topic.Register<Notice>(
        [action = std::move(action)](const Notice& notice, NotificationPeriod) { action(notice); });
}

template <class... Details>
void Log(const Notification& notice, const Details&... details) {
    Logger::InfoCh(kChannel, notice.Type().name, details...);
}

// A notice about a player; without one it is not worth anything.
template <class Notice>
void OnPlayer(NotificationTopic& topic, Action<AllianceMemberTO> action) {
    // The action runs only when both player and data are there, so it may use player.data without
    // asking again, as the removal in FollowGuild does.
    On<Notice>(topic, [action = std::move(action)](const Notice& notice) {
        if (notice.player && notice.player->data) {
            action(*notice.player);
        } else {
            Logger::WarnCh(kChannel, "Nobody is named by a", notice.Type().name);
        }
    });
}

// A notice that changes what the game knows of a member.
template <class Notice>
void OnMember(NotificationTopic& topic, PlayerGuild& guild,
              void (*change)(GameAllianceMemberDataTO& data, const Notice& notice)) {
    // The change is a plain function pointer, so the lambdas given for it cannot capture anything
    // and get all they need from the member's data and the notice.
    On<Notice>(topic, [&guild, change](const Notice& notice) {
        Log(notice, notice.varnel);
        const GuildMemberPtr member = guild.FindMemberByVarnel(notice.varnel);
        // A notice about somebody who is not found among the members is logged and has no other
        // effect.
        if (!member) return;
        change(member->CustomData(), notice);
        // Comes after the change, so that whoever listens reads the new data.
        member->BroadcastChanged();
    });
}

// Notices that claim to be from the future count as told now, or all others would be older.
DateTime TimeOf(const Notification& notice) {
    // At 12:00 a notice stamped 12:05 counts as 12:00, while one stamped 11:58 keeps its time.
    return std::min(notice.timestamp(), ServerTime::Now());
}

void Show(ChatChannels& channels, const NotificationTopic& topic, const ChatEntry& entry) {
    // Without a channel for this topic the entry is dropped.
    if (ChatChannel* channel = channels.FindAssociatedChannel(topic)) channel->Add(entry);
}

template <class Notice>
void OnComeOrGo(NotificationTopic& topic, ChatChannels& channels, const char* textId,
                const char* text) {
    // Both texts are kept as bare pointers until a notice arrives, so they must outlive the
    // handler, as string literals do. The translation is looked up for each notice and not at
    // registration.
    On<Notice>(topic, [&topic, &channels, textId, text](const Notice& notice) {
        if (!notice.player || !notice.player->data) return;
        const AllianceMemberDataTO& player = *notice.player->data;
        // The custom data need not be there or of the game's own kind; the line then appears with
        // avatar id 0.
        const auto* known = As<GameAllianceMemberDataTO>(player.customData.Get());
        Show(channels, topic,
             {.time = TimeOf(notice),
              .name = OneLine(player.name, TextLimits::PlayerName),
              .avatarId = known ? known->avatarId : 0,
              .text = QZLang::Tran(textId, text)});
    });
}

}  // namespace

void FollowGuild(NotificationTopic& topic, PlayerProfile& profile) {
    PlayerGuild& guild = profile.Guild;
    // The alliance is asked for with each notice and not captured, since there may be none at that
    // moment; the notice then changes nothing.
    const auto addOrUpdate = [&guild](const AllianceMemberTO& player) {
        if (Guild* alliance = guild.Alliance()) alliance->AddOrUpdateMember(player);
    };
    OnPlayer<PlayerJoinedAllianceNotification>(topic, addOrUpdate);
    OnPlayer<PlayerInfoUpdatedNotification>(topic, addOrUpdate);
    const auto remove = [&guild, &profile](const AllianceMemberTO& player) {
        // When the one who left is the player himself, his own membership is checked anew instead
        // of taking one member off the list.
        if (player.data->varnel == profile.Varnel()) return guild.CheckMembership();
        if (Guild* alliance = guild.Alliance()) alliance->RemoveMember(player.data->varnel);
    };
    OnPlayer<PlayerLeftAllianceNotification>(topic, remove);
    // Here the person concerned stands in kicked and not in player, so OnPlayer does not fit and
    // the check is made here. What follows is the same as for leaving, also when the player
    // himself was kicked.
    On<PlayerKickedNotification>(topic, [remove](const PlayerKickedNotification& notice) {
        if (notice.kicked && notice.kicked->data) remove(*notice.kicked);
    });

    OnMember<GuildmateOnlineNotification>(topic, guild,
                                          [](auto& data, const auto&) { data.isOnline = true; });
    OnMember<GuildmateOfflineNotification>(topic, guild,
                                           [](auto& data, const auto&) { data.isOnline = false; });
    OnMember<EnableGuildmateMatchNotification>(
        topic, guild, [](auto& data, const auto& notice) { data.currentMatch = notice.roomId; });
    // An empty room id is what remains when the member's match is no longer announced.
    OnMember<DisableGuildmateMatchNotification>(
        topic, guild, [](auto& data, const auto&) { data.currentMatch.clear(); });

    PlayerGuildSeasons& seasons = profile.GuildSeasons;
    On<GuildTotalizerChangedNotification>(topic, [&seasons](const auto& notice) {
        // One notice carries two facts: the new score for a season and the contribution of one
        // member. Both are passed on as they stand in the notice, not as differences to add.
        seasons.OnScoreChangedNotification(static_cast<int>(notice.newScore), notice.seasonId);
        seasons.OnContributionNotification(notice.varnel, static_cast<int>(notice.contribution));
        Log(notice, notice.newScore, "by", notice.varnel, "-", notice.contribution);
    });
    On<GuildSeasonFinishedNotification>(topic, [&seasons](const auto& notice) {
        Log(notice, notice.score);
        seasons.OnFinishedNotification(notice.seasonId,
                                       static_cast<int64_t>(notice.millisToTotalizerReset));
    });
    On<GuildTotalizerDailyLimitResetNotification>(topic, [&seasons](const auto& notice) {
        Log(notice, notice.millisToDailyLimitReset);
        seasons.OnDailyResetNotification(static_cast<int64_t>(notice.millisToDailyLimitReset));
    });
}

void FollowChat(NotificationTopic& topic, ChatChannels& channels) {
    // Registered directly and not through On, because On hands out a const notice and this handler
    // has to clear a field of the player.
    topic.Register<ChatNotification>(
        [&topic, &channels](ChatNotification& notice, NotificationPeriod) {
            if (!notice.player) return Logger::WarnCh(kChannel, "Nobody has said", notice.id);
            notice.player->ruvel.clear();  // who sends his token along does not know what he does
            // The time is capped by TimeOf as for joining and leaving, so a message with a clock
            // ahead does not get a time later than now.
            Show(channels, topic,
                 {.time = TimeOf(notice),
                  .name = OneLine(notice.player->name, TextLimits::PlayerName),
                  .avatarId = notice.player->avatarId,
                  .text = OneLine(notice.message, TextLimits::ChatMessage)});
        });
    OnComeOrGo<PlayerJoinedAllianceNotification>(topic, channels, "chat-joined", "<<< JOINED! <<<");
    OnComeOrGo<PlayerLeftAllianceNotification>(topic, channels, "chat-left", ">>> LEFT >>>");
}

}  // namespace grindle
