/*
 * Feeds the guild's badges with counts. On start each component gives its rooster a callback that
 * reads the profile anew when it is asked. Injection has to come first, because the callbacks copy
 * the injected pointers.
 */
#include "menus/social/guild_roosters.h"

#include "engine/container/container.h"
#include "meta/guild/player_guild.h"
#include "meta/guild/player_guild_seasons.h"
#include "meta/profile/player_roosters.h"
#include "meta/profile/user_profile.h"
#include "social/chat/chat_channels.h"

namespace grindle {
namespace {

// Stages are claimed where the guild is seen, so nothing calls who is in none.
int StagesToClaim(const PlayerProfile& profile) {
    return profile.Guild.Alliance() ? profile.GuildSeasons.RoosterForChest() : 0;
}

}  // namespace

bool HasUnreadChat(const PlayerProfile& profile, ChatChannels& channels) {
    const auto latest =
        channels.GetChannel(ChatChannelKey::GuildChat).CalculateLatestNotification();
    const auto lastSeen = profile.Roosters.GetLastSeenChat();
    // Either time may be absent, which gives false before anything is dereferenced. A latest
    // message equal to the last seen one is not news.
    return latest && lastSeen && *latest > *lastSeen;
}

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
        // The bool adds 0 or 1: two stages and an unread chat give 3, however many messages wait.
        return StagesToClaim(user->Profile) + HasUnreadChat(user->Profile, *channels);
    });
}

}  // namespace grindle
