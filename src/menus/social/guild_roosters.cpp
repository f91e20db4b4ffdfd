#include "menus/social/guild_roosters.h"

#include "engine/container/container.h"
#include "meta/guild/player_guild.h"
#include "meta/guild/player_guild_seasons.h"
#include "meta/profile/player_roosters.h"
#include "meta/profile/user_profile.h"
#include "social/chat/chat_channels.h"

namespace grindle {
namespace {

// They are claimed where the guild is seen, so nothing calls who is in none.
int StagesToClaim(const PlayerProfile& profile) {
    return profile.Guild.Alliance() ? profile.GuildSeasons.RoosterForChest() : 0;
}

// Who has never looked does not know that there is anything to see.
bool HasUnreadChat(const PlayerRoosters& roosters, const ChatChannel& chat) {
    const auto latest = chat.CalculateLatestNotification();
    const auto lastSeen = roosters.GetLastSeenChat();
    return latest && lastSeen && *latest > *lastSeen;
}

}  // namespace

void GuildSeasonRooster::Inject(Container& scope) {
    scope.Get(user_);
}

void GuildSeasonRooster::OnStart() {
    rooster->SetQueryCallback([user = user_] { return StagesToClaim(user->Profile); });
}

void GuildActivityRooster::Inject(Container& scope) {
    scope.Get(user_, chatChannels_);
}

void GuildActivityRooster::OnStart() {
    rooster->SetQueryCallback([user = user_, channels = chatChannels_] {
        const ChatChannel& chat = channels->GetChannel(ChatChannelKey::GuildChat);
        return StagesToClaim(user->Profile) + HasUnreadChat(user->Profile.Roosters, chat);
    });
}

}  // namespace grindle
