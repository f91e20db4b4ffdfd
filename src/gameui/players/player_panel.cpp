#include "gameui/players/player_panel.h"

#include "config/rules/text_limits.h"
#include "config/social/alliances.h"
#include "config/transfer/match.h"
#include "config/transfer/profile.h"
#include "engine/container/container.h"
#include "foundation/text/character_classes.h"
#include "foundation/text/number_text.h"
#include "meta/guild/player_guild.h"
#include "meta/profile/player_level.h"
#include "meta/profile/user_profile.h"

namespace grindle {

// Names of players and guilds are shown as they were written: they are no markup.
void PlayerPanel::OnCreate() {
    for (Label* label : {nameTxt, guildNameTxt}) {
        if (!label) continue;
        LabelStyle style = label->Style();
        style.markup = false;
        label->SetStyle(style);
    }
}

void PlayerPanel::Inject(Container& scope) {
    scope.Find(user_);
}

void PlayerPanel::OnStart() {
    if (AutoProfile && user_) SetAsAutoProfile(&user_->Profile);
}

void PlayerPanel::Show(std::string_view name, int level, uint32_t avatarId,
                       std::string_view guild) const {
    if (nameTxt) nameTxt->SetText(OneLine(name, TextLimits::PlayerName));
    if (guildNameTxt) guildNameTxt->SetText(OneLine(guild, TextLimits::GuildName));
    if (currentLvlShortTxt) currentLvlShortTxt->SetText(AddCommasToInt(level));
    if (avatar) avatar->Populate(avatarId);
}

void PlayerPanel::Populate(PlayerProfile& player) {
    ShowLevel(player.Level);
    Guild* guild = player.Guild.FeatureEnabled() ? player.Guild.Alliance() : nullptr;
    Show(player.Name(), player.Level.Level(), player.AvatarId(), guild ? guild->Data().name : "");
}
void PlayerPanel::Populate(const WorldPlayerTO& player) const {
    Show(player.name, player.playerLevel, player.avatarId);
}
void PlayerPanel::Populate(const PlayerBasicInfoTO& player) const {
    Show(player.name, 0, player.avatarId);
}
void PlayerPanel::Populate(const AllianceMemberDataTO& member) const {
    const auto* known = dynamic_cast<const GameAllianceMemberDataTO*>(member.customData.Get());
    Show(member.name, 0, known ? known->avatarId : 0);
}

void PlayerPanel::SetAsAutoProfile(PlayerProfile* profile) {
    if (profile == followed_.Get()) return;
    followed_ = profile;
    for (Connection* changes : {&nameChanges_, &avatarChanges_, &levelChanges_, &guildChanges_}) {
        *changes = {};
    }
    if (!profile) return;
    nameChanges_ = Connection(profile->NameChanged, Bind<&PlayerPanel::OnProfileChanged>(this));
    avatarChanges_ = Connection(profile->AvatarChanged, Bind<&PlayerPanel::OnProfileChanged>(this));
    levelChanges_ = Connection(profile->Level.Changed, Bind<&PlayerPanel::ShowLevel>(this));
    guildChanges_ =
        Connection(profile->Guild.GuildChanged, Bind<&PlayerPanel::OnGuildChanged>(this));
    Populate(*profile);
}

void PlayerPanel::OnProfileChanged() {
    Populate(*followed_.Get());
}

void PlayerPanel::ShowLevel(PlayerLevel& level) {
    if (lvlBar) lvlBar->Set(level.Level(), level.Xp(), 0);
}

}  // namespace grindle
