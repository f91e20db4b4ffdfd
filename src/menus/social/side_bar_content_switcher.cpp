/*
 * Swaps two objects depending on whether the player's profile holds a guild. Both start hidden;
 * enabling connects to guild changes and then draws once, because changes made while it was
 * disabled went unheard.
 */
#include "menus/social/side_bar_content_switcher.h"

#include "engine/container/container.h"
#include "meta/guild/player_guild.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void SideBarContentSwitcher::OnCreate() {
    guildContent->SetActive(false);
    noGuildContent->SetActive(false);
}

void SideBarContentSwitcher::Inject(Container& scope) {
    scope.Get(user_);
}

void SideBarContentSwitcher::OnEnable() {
    guildChanges_ = Connection(user_->Profile.Guild.GuildChanged,
                               Bind<&SideBarContentSwitcher::OnGuildChanged>(this));
    RePopulate();
}

void SideBarContentSwitcher::RePopulate() {
    const bool isMember = user_->Profile.Guild.Alliance() != nullptr;
    noGuildContent->SetActive(!isMember);
    guildContent->SetActive(isMember);
}

}  // namespace grindle
