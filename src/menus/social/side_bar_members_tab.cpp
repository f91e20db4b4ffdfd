/*
 * Lists the members of the guild and leads into their matches. Repopulate either marks the rows as
 * outdated, if the list was loaded recently, or starts Load unless one is running. While
 * invalidated_ is set, OnUpdate calls Fill, which clears it once there are as many rows as
 * members.
 */
#include "menus/social/side_bar_members_tab.h"

#include "app/pools/sceno_object_pooling.h"
#include "engine/container/container.h"
#include "foundation/core/enum_names.h"
#include "foundation/time/server_time.h"
#include "meta/guild/guild_call.h"
#include "meta/guild/player_guild.h"
#include "meta/profile/user_profile.h"
#include "net/match/contract/multiplayer_room.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "social/guilds/guild_commands.h"

namespace grindle {

void SideBarMembersTab::OnWake() {
    HideIfParented(memberPrototype, &Object());
    status->Retried.Add(Bind<&SideBarMembersTab::Repopulate>(this));
}

void SideBarMembersTab::Inject(Container& scope) {
    scope.Get(guildService_, loadLevel_, pool_, user_);
}

void SideBarMembersTab::OnEnable() {
    Guild* guild = user_->Profile.Guild.Alliance();
    if (!guild) return;
    memberChanges_ =
        Connection(guild->MembersChanged, Bind<&SideBarMembersTab::OnMembersChanged>(this));
    Repopulate();
}

void SideBarMembersTab::Repopulate() {
    constexpr float kSecondsKnown = 86400;
    const GuildPtr& guild = user_->Profile.Guild.AlliancePtr();
    if (!guild) return;
    // Rows of another guild go at once, so they are not seen while the new list is loaded.
    if (std::exchange(shown_, guild) != guild) Fill({});
    invalidated_ = guild->HasMembersBeenLoadedRecently(kSecondsKnown, ServerTime::Now());
    if (invalidated_) {
        status->Hide();
    } else if (!loading_ || loading_->Finished()) {
        loading_ = StartRoutine(Load(guild));
    }
}

// Members who are known already are seen while the list is loaded.
Routine SideBarMembersTab::Load(GuildPtr guild) {
    if (rows_.empty()) status->ShowBusy();
    const auto call = std::make_shared<GuildCall>();
    const auto command =
        std::make_shared<GetAllianceMembersCommand>(guild, [call] { call->succeeded = true; });
    // The same command is sent again for as long as it reports more to fetch.
    do {
        GuildCall::Send(*guildService_, command, call);
        co_await command;
    } while (command->HasMore());
    // This must be cleared before Repopulate, which would otherwise take this routine for a load
    // still running and start none. The guild can have changed during the wait; its answer is then
    // dropped in favour of the one shown now.
    loading_ = nullptr;
    if (guild != shown_) co_return Repopulate();
    if (call->succeeded) {
        status->Hide();
        // A failure is told just when there are no rows; otherwise the old ones stay.
        invalidated_ = true;
    } else if (rows_.empty()) {
        status->ShowProblem(call->error);
    }
}

void SideBarMembersTab::OnUpdate() {
    const Guild* guild = user_->Profile.Guild.Alliance();
    if (invalidated_ && guild) Fill(guild->Members());
}

void SideBarMembersTab::Fill(const std::vector<GuildMemberPtr>& members) {
    constexpr int kRowsAFrame = 4;
    while (rows_.size() > members.size()) {
        PooledScenoObject::Release(&rows_.back()->Object());
        rows_.pop_back();
    }
    // From no rows to 10 members takes three calls, with 4, 8 and 10 rows. Surplus rows were
    // released above, so each row has a member at its index when it is populated.
    for (int i = 0; i < kRowsAFrame && rows_.size() < members.size(); ++i) {
        rows_.push_back(AddRow());
    }
    for (size_t i = 0; i < rows_.size(); ++i) rows_[i]->Populate(members[i]);
    invalidated_ = rows_.size() < members.size();
}

GuildMemberUiItem* SideBarMembersTab::AddRow() {
    GuildMemberUiItem* row = pool_->TryGetC(memberPrototype, membersContainer);
    row->Object().transform.SetLocalScale(glm::vec3(1));
    row->JoinBattleClicked.Add(Bind<&SideBarMembersTab::OnJoinClicked>(this));
    row->WatchBattleClicked.Add(Bind<&SideBarMembersTab::OnWatchClicked>(this));
    return row;
}

void SideBarMembersTab::GoTo(LoginMode mode, const GuildMemberUiItem& item) const {
    GuildMember& member = *item.Member();
    Logger::Info("A guild mate's match:", NameOf(mode), member.Name());
    const auto room = std::make_shared<MultiplayerRoom>();
    // The package stays empty: the match to enter is given by the room's id alone.
    room->id = member.CustomData().currentMatch;
    loadLevel_->Dispatch(mode, {}, room);
}

}  // namespace grindle
