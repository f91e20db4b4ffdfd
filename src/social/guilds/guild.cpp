/*
 * Brings a guild, its members and the requests to join it up to date from the service's records.
 * Members are told apart by varnel, and a known one is filled anew in place, so pointers held
 * elsewhere keep seeing the current player. A new member is linked to the guild before
 * MembersChanged goes out, while news of a single member goes through his own Changed. A newer
 * guild record makes the loaded list count as old until LoadMembers runs again.
 */
#include "social/guilds/guild.h"

#include <algorithm>

#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "foundation/utils/lists.h"

namespace grindle {
namespace {

// The getters return references, so a missing player needs a string that outlives the call.
const std::string kNone;

template <class PlayerBox>
const std::string& VarnelOf(const PlayerBox& player) {
    return player ? player->varnel : kNone;
}

}  // namespace

// --- Members

const std::string& GuildMember::Varnel() const {
    return VarnelOf(to_.data);
}
const std::string& GuildMember::Name() const {
    return to_.data ? to_.data->name : kNone;
}

// Reading creates what is missing: a null record or one of another type is replaced by a fresh
// one, which the static_cast below relies on.
GameAllianceMemberDataTO& GuildMember::CustomData() {
    Box<CustomAllianceMemberDataTO>& data = to_.data.Make().customData;
    if (!As<GameAllianceMemberDataTO>(data.Get())) {
        data = Box<CustomAllianceMemberDataTO>(AnyBox(new GameAllianceMemberDataTO()));
    }
    return static_cast<GameAllianceMemberDataTO&>(*data);
}

void GuildMember::SetCustomData(GameAllianceMemberDataTO data) {
    CustomData() = std::move(data);
    BroadcastChanged();
}

void GuildMember::SetGuildContribution(int points) {
    if (points == GuildContribution()) return;
    CustomData().seasonContribution = static_cast<uint32_t>(points);
    BroadcastChanged();
}

void GuildMember::PopulateFromTO(AllianceMemberTO memberTO) {
    // A record without a player keeps the old player whole; one with a player but no custom data
    // takes over just the old custom data. Role and alliance id come from the new record either
    // way.
    if (!memberTO.data) {
        memberTO.data = to_.data;
    } else if (!memberTO.data->customData && to_.data) {
        memberTO.data->customData = to_.data->customData;
    }
    to_ = std::move(memberTO);
    // Called for its side effect, so that listeners find a custom record of the game's type.
    CustomData();
    BroadcastChanged();
}

const std::string& GuildMembershipRequest::Varnel() const {
    return VarnelOf(to.player);
}

// --- The guild

void Guild::PopulateFromTO(AllianceTO allianceTO) {
    if (!allianceTO.data) allianceTO.data = to_.data;
    to_ = std::move(allianceTO);
    // With 12 members loaded and a new record that counts 13, MemberCount() now gives 13 while
    // Members() still holds 12.
    areMembersKnown_ = false;  // the service's count is newer
    fullMembersLoadedTime_ = {};
}

int Guild::MemberCount() const {
    return areMembersKnown_ ? static_cast<int>(members_.size()) : to_.memberCount;
}

GuildMemberPtr Guild::FindMemberByVarnel(std::string_view varnel) const {
    const auto found = std::find_if(members_.rbegin(), members_.rend(),
                                    [&](const auto& member) { return member->Varnel() == varnel; });
    return found == members_.rend() ? nullptr : *found;
}

GuildMemberPtr Guild::AddOrUpdateMember(const AllianceMemberTO& memberTO) {
    if (!memberTO.data) {
        Logger::Warn("A member of", Id(), "came without a player.");
        return nullptr;
    }
    if (const GuildMemberPtr known = FindMemberByVarnel(memberTO.data->varnel)) {
        known->PopulateFromTO(memberTO);
        return known;
    }
    const auto member = std::make_shared<GuildMember>(memberTO);
    AddMemberInternal(member);
    return member;
}

// Adding the same object again does nothing; another object with the same varnel throws, as one
// player would then be listed twice.
void Guild::AddMember(const GuildMemberPtr& member) {
    if (!member) return;
    const GuildMemberPtr known = FindMemberByVarnel(member->Varnel());
    if (known == member) return;
    if (known) throw Error("Member with varnel " + member->Varnel() + " already exists.");
    AddMemberInternal(member);
}

void Guild::AddMemberInternal(const GuildMemberPtr& member) {
    member->SetAlliance(this);
    members_.push_back(member);
    MembersChanged.Dispatch(*this);
}

// The view is read while entries are erased, so whoever passes a member's own Varnel() must hold
// that member too.
void Guild::RemoveMember(std::string_view varnel) {
    std::erase_if(members_, [&](const auto& member) { return member->Varnel() == varnel; });
    MembersChanged.Dispatch(*this);
}

void Guild::LoadMembers(const List<Box<AllianceMemberTO>>& members, DateTime now) {
    fullMembersLoadedTime_ = now;  // whoever hears of the new ones counts them
    areMembersKnown_ = true;
    std::vector<GuildMemberPtr> sorted;
    for (const auto& record : members) {
        const GuildMemberPtr member = record ? AddOrUpdateMember(*record) : nullptr;
        if (member && !Contains(sorted, member)) sorted.push_back(member);
    }
    // By now members_ holds the old members and the new ones. If A, B and C were known and the
    // records say C, A, D, then D was added and told of above, members_ has four and sorted three,
    // so B is gone.
    const bool isAnyGone = sorted.size() < members_.size();
    members_ = std::move(sorted);
    if (isAnyGone) MembersChanged.Dispatch(*this);
}

void Guild::OutdateMembers() {
    fullMembersLoadedTime_ = {};
    MembersChanged.Dispatch(*this);
}

bool Guild::HasMembersBeenLoadedRecently(float seconds, DateTime now) const {
    return std::chrono::duration<float>(now - fullMembersLoadedTime_).count() <= seconds;
}

// --- Who wants to join

void Guild::LoadMembershipRequests(const List<Box<AllianceMembershipRequestTO>>& requests,
                                   std::string nextPageToken) {
    // A page is merged into the list: a known varnel is overwritten where it stands, a new one
    // goes to the end, and requests the page doesn't name stay.
    for (const auto& record : requests) {
        if (!record || !record->player) continue;
        const auto known =
            std::ranges::find(requests_, record->player->varnel, &GuildMembershipRequest::Varnel);
        if (known == requests_.end()) {
            requests_.push_back({*record});
        } else {
            known->to = *record;
        }
    }
    nextPageToken_ = std::move(nextPageToken);
}

void Guild::RemoveMembershipRequest(std::string_view varnel) {
    std::erase_if(requests_, [&](const auto& request) { return request.Varnel() == varnel; });
}

}  // namespace grindle
