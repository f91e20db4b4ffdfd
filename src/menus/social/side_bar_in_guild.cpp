#include "menus/social/side_bar_in_guild.h"

#include "engine/container/container.h"
#include "meta/guild/player_guild.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void SideBarInGuild::Inject(Container& scope) {
    scope.Get(user_);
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
}

void SideBarInGuild::Repopulate() const {
    const GuildPtr& guild = user_->Profile.Guild.AlliancePtr();
    if (guild) guildUi->Populate(guild);
}

void SideBarInGuild::OnLeaveClicked(ButtonSymbol&) {
    user_->Profile.Guild.LeaveGuild();
}

}  // namespace grindle
