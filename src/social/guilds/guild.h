#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/social/alliances.h"
#include "foundation/signals/signal.h"

namespace grindle {

class Guild;

// A player in a guild, or one who asks to join it. Screens hold it while answers and notices bring
// it up to date.
class GuildMember : public Live {
  public:
    GuildMember() = default;
    explicit GuildMember(AllianceMemberTO memberTO) { PopulateFromTO(std::move(memberTO)); }

    const std::string& Varnel() const;
    const std::string& Name() const;
    void SetName(const std::string& name) { to_.data.Make().name = name; }
    const std::string& AllianceId() const { return to_.allianceId; }
    void SetAllianceId(const std::string& id) { to_.allianceId = id; }
    AllianceRole Role() const { return to_.role; }

    Guild* Alliance() const { return alliance_.Get(); }
    void SetAlliance(Guild* guild) { alliance_ = guild; }

    // What the game knows of the member. Whoever changes it in place tells the others.
    GameAllianceMemberDataTO& CustomData();
    void SetCustomData(GameAllianceMemberDataTO data);
    void BroadcastChanged() { Changed.Dispatch(*this); }
    Signal<GuildMember&> Changed;

    int GuildContribution() { return static_cast<int>(CustomData().seasonContribution); }
    void SetGuildContribution(int points);

    // Takes a newer record; what that lacks is kept as it was.
    void PopulateFromTO(AllianceMemberTO memberTO);
    const AllianceMemberTO& TO() const { return to_; }

  private:
    AllianceMemberTO to_;
    Weak<Guild> alliance_;
};
using GuildMemberPtr = std::shared_ptr<GuildMember>;

// Somebody who waits to be let in.
struct GuildMembershipRequest {
    AllianceMembershipRequestTO to;
    const std::string& Varnel() const;
};

// A guild with its members, in the order of the service, and those who want to join.
class Guild : public Live {
  public:
    Guild() = default;
    explicit Guild(AllianceTO allianceTO) { PopulateFromTO(std::move(allianceTO)); }

    const std::string& Id() const { return to_.id; }
    AllianceDataTO& Data() { return to_.data.Make(); }
    AllianceType Type() const { return to_.type; }
    // The number of members as the service counts them, until all of them are known.
    int MemberCount() const;
    bool IsFull() const { return to_.maxMemberCount > 0 && MemberCount() >= to_.maxMemberCount; }

    void PopulateFromTO(AllianceTO allianceTO);
    const AllianceTO& TO() const { return to_; }

    // Tells that members were added or removed.
    Signal<Guild&> MembersChanged;
    const std::vector<GuildMemberPtr>& Members() const { return members_; }
    // A member by his id; null for who is none.
    GuildMemberPtr FindMemberByVarnel(std::string_view varnel) const;
    // Takes a member's record. Known members stay who they are. Null for one without a player.
    GuildMemberPtr AddOrUpdateMember(const AllianceMemberTO& memberTO);
    // Adds a member; throws when somebody else has his id.
    void AddMember(const GuildMemberPtr& member);
    void RemoveMember(std::string_view varnel);
    // Takes the list of all members, in that order.
    void LoadMembers(const List<Box<AllianceMemberTO>>& members, DateTime now);
    bool HasMembersBeenLoadedRecently(float seconds, DateTime now) const;
    // News of the members may be lost: whoever shows them asks for them again.
    void OutdateMembers();

    const std::vector<GuildMembershipRequest>& MemberRequests() const { return requests_; }
    const std::string& MembershipRequestsNextPageToken() const { return nextPageToken_; }
    void LoadMembershipRequests(const List<Box<AllianceMembershipRequestTO>>& requests,
                                std::string nextPageToken);
    void RemoveMembershipRequest(std::string_view varnel);

  private:
    void AddMemberInternal(const GuildMemberPtr& member);

    AllianceTO to_;
    std::vector<GuildMemberPtr> members_;
    std::vector<GuildMembershipRequest> requests_;
    std::string nextPageToken_;
    DateTime fullMembersLoadedTime_;
    bool areMembersKnown_ = false;  // all of them, but for what was missed
};
using GuildPtr = std::shared_ptr<Guild>;

}  // namespace grindle
