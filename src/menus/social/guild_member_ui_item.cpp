/*
 * Keeps a pooled row in step with one guild member. Populate connects to the member's change
 * signal and draws once, and later signals draw the row again. Clicks go out as signals that carry
 * the row itself, until the pool takes it back and the member, connection and listeners are
 * dropped.
 */
#include "menus/social/guild_member_ui_item.h"

#include <algorithm>

#include "app/config/game_config_handle.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "config/rules/text_limits.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "foundation/text/char_array.h"
#include "foundation/text/character_classes.h"
#include "meta/guild/player_guild_seasons.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void GuildMemberUiItem::OnStart() {
    joinBattleBtn->Clicked.Add(Bind<&GuildMemberUiItem::OnJoinClicked>(this));
    watchBattleBtn->Clicked.Add(Bind<&GuildMemberUiItem::OnWatchClicked>(this));
}

void GuildMemberUiItem::Inject(Container& scope) {
    scope.Get(gameConfig_, user_);
}

void GuildMemberUiItem::Populate(const GuildMemberPtr& member) {
    if (member == member_) return;
    member_ = member;
    changes_ = Connection(member->Changed, Bind<&GuildMemberUiItem::Redraw>(this));
    Redraw(*member);
}

void GuildMemberUiItem::Redraw(GuildMember& member) const {
    const GameAllianceMemberDataTO& data = member.CustomData();
    nameTxt->SetText(OneLine(member.Name(), TextLimits::PlayerName));
    avatarPanel->Populate(data.avatarId);
    onlineHolder->SetActive(data.isOnline);
    offlineHolder->SetActive(!data.isOnline);

    const int points = member.GuildContribution();
    const int limit = user_->Profile.GuildSeasons.DailyContributionLimit();
    contributionTxt->SetText(
        CharArray::CleanShared().Write(points).Write(" / ").Write(limit).View());
    // The label shows the limit as it is, but the bar divides by at least 1: 150 of 600 gives
    // 0.25, and a limit of 0 doesn't divide by zero.
    contributionProgress->SetValue(static_cast<float>(points) /
                                   static_cast<float>(std::max(1, limit)));

    const auto& settings = OrDefault(gameConfig_->Data().Settings);
    // The player's own row offers neither button, even while he is in a match.
    const bool isPlaying = !data.currentMatch.empty() && member.Varnel() != user_->Profile.Varnel();
    joinBattleBtn->Object().SetActive(isPlaying && settings.canJoinGameFromGuild);
    watchBattleBtn->Object().SetActive(isPlaying && settings.canSpectateFromGuild);
}

void GuildMemberUiItem::Tell(Signal<GuildMemberUiItem&>& clicked) {
    if (member_ && !member_->CustomData().currentMatch.empty()) clicked.Dispatch(*this);
}

void GuildMemberUiItem::OnPoolSleep() {
    changes_ = {};
    // If the old member stayed, Populate would return early when the row is reused for him,
    // leaving it unconnected and not redrawn.
    member_ = nullptr;
    JoinBattleClicked.RemoveAll();
    WatchBattleClicked.RemoveAll();
}

}  // namespace grindle
