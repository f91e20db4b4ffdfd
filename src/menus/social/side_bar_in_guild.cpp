/*
 * Shows the player's guild, redraws it when its members change and lets him leave it. Enabling
 * also raises a flag, which the next update uses up to open the chat tab if there are unread
 * messages.
 */
#include "menus/social/side_bar_in_guild.h"

#include <utility>

#include "engine/container/container.h"
#include "menus/social/guild_roosters.h"
#include "meta/guild/player_guild.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void SideBarInGuild::Inject(Container& scope) {
    scope.Get(user_, chatChannels_);
}

void SideBarInGuild::OnStart() {
    leaveButton->Clicked.Add(Bind<&SideBarInGuild::OnLeaveClicked>(this));
}

void SideBarInGuild::OnEnable() {
    Guild* guild = user_->Profile.Guild.Alliance();
    if (!guild) return;
    memberChanges_ =
        Connection(guild->MembersChanged, Bind<&SideBarInGuild::OnMembersChanged>(this));
    Repopulate();
    hasJustCome_ = true;
}

void SideBarInGuild::OnUpdate() {
    // The flag is lowered even when no message waits, so a message that arrives later does not
    // pull the player away from the tab he has chosen.
    const bool hasMessage =
        std::exchange(hasJustCome_, false) && HasUnreadChat(user_->Profile, *chatChannels_);
    if (hasMessage && tabs && chatTab) tabs->SetTab(*chatTab);
}

void SideBarInGuild::Repopulate() const {
    const GuildPtr& guild = user_->Profile.Guild.AlliancePtr();
    if (guild) guildUi->Populate(guild);
}

void SideBarInGuild::OnLeaveClicked(ButtonSymbol&) {
    user_->Profile.Guild.LeaveGuild();
}

}  // namespace grindle
