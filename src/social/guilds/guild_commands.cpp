/*
 * Fills the requests for founding, joining, leaving and finding guilds, and carries the answers
 * back into the guild and member objects the caller handed over. Where an answer changes such an
 * object, the callback runs last and so sees the new state. Mocked calls build a response here and
 * pass it to Answer, so no service is needed.
 */
#include "social/guilds/guild_commands.h"

#include "foundation/time/server_time.h"
#include "social/guilds/mock_alliances.h"

namespace grindle {
namespace {

// Calling an empty std::function throws, so a caller who gave no callback is let off here.
void Tell(const Succeeded& succeeded) {
    if (succeeded) succeeded();
}

// Null records are skipped, so fewer guilds than records may come back. Each is a new object,
// unconnected to a guild the caller already holds.
std::vector<GuildPtr> MakeGuilds(const List<Box<AllianceTO>>& records) {
    std::vector<GuildPtr> guilds;
    for (const auto& record : records) {
        if (record) guilds.push_back(std::make_shared<Guild>(*record));
    }
    return guilds;
}

}  // namespace

void CreateAllianceCommand::PopulateRequest(CreateAllianceRequest& request) {
    request.data = guild_->Data();
    request.type = guild_->Type();
    request.player = founder_->TO().data;
}
void CreateAllianceCommand::Apply(CreateAllianceResponse& response) {
    if (!response.alliance) return Logger::WarnCh("comms", "A founder is not told his guild.");
    // The record comes first: it gives the guild its id, which listeners to MembersChanged may
    // read when the founder is added.
    guild_->PopulateFromTO(*response.alliance);
    guild_->AddMember(founder_);
    Tell(succeeded_);
}
void CreateAllianceCommand::HandleMocked() {
    CreateAllianceResponse response;
    response.alliance = guild_->TO();
    Answer(std::move(response));
}

void GetAllianceMembersCommand::PopulateRequest(GetAllianceMembersRequest& request) {
    // The next token is taken out before the call, so after a failure HasMore() is false and a
    // caller's loop ends. Calling again then starts over at the first page, which drops what was
    // gathered.
    pageToken_ = std::exchange(nextPageToken_, {});
    if (pageToken_.empty()) members_.clear();
    request.allianceId = guild_->Id();
    request.pageToken = pageToken_;
}
void GetAllianceMembersCommand::Apply(GetAllianceMembersResponse& response) {
    members_.insert(members_.end(), response.members.begin(), response.members.end());
    // A page that leads nowhere is the last one.
    const bool leadsOn = !response.members.empty() && response.nextPageToken != pageToken_;
    // A repeated token would make the caller ask for the same page forever.
    if (leadsOn) nextPageToken_ = response.nextPageToken;
    if (HasMore()) return;
    // LoadMembers drops whoever is not in its list, so it must get all pages at once. If the first
    // answer brings a token and the second brings none, the guild changes just once, after the
    // second.
    guild_->LoadMembers(members_, ServerTime::Now());
    Tell(succeeded_);
}
void GetAllianceMembersCommand::HandleMocked() {
    GetAllianceMembersResponse response;
    response.members = MockAllianceTOsGenerator::CreateFakeMembers(-1, guild_->Id());
    Answer(std::move(response));
}

void JoinAllianceRequestCommand::PopulateRequest(JoinAllianceRequest& request) {
    request.allianceId = guild_->Id();
    request.player = member_->TO().data;
    member_->SetAllianceId(guild_->Id());
}
void JoinAllianceRequestCommand::Apply(JoinAllianceResponse& response) {
    // Other results leave guild and member as they are and are merely passed on. The member is
    // updated before he is added, because AddMember looks for his varnel.
    if (response.result == JoinAllianceResult::Joined) {
        if (response.alliance) guild_->PopulateFromTO(*response.alliance);
        if (response.membership) member_->PopulateFromTO(*response.membership);
        guild_->AddMember(member_);
    }
    if (answered_) answered_(response.result);
}
void JoinAllianceRequestCommand::HandleMocked() {
    JoinAllianceResponse response;
    response.result = JoinAllianceResult::Joined;
    response.membership = member_->TO();
    Answer(std::move(response));
}

void LeaveAllianceCommand::PopulateRequest(LeaveAllianceRequest& request) {
    request.allianceId = guild_->Id();
    // This runs while the request is being filled, so the list shrinks before an answer can come.
    guild_->RemoveMember(member_->Varnel());
}

void SearchAlliancesCommand::PopulateRequest(SearchAlliancesRequest& request) {
    request.text = term_;
    request.count = count_;
    request.offset = offset_;
}
void SearchAlliancesCommand::Apply(SearchAlliancesResponse& response) {
    if (found_) found_(MakeGuilds(response.alliances));
}
void SearchAlliancesCommand::HandleMocked() {
    SearchAlliancesResponse response;
    response.alliances = MockAllianceTOsGenerator::CreateMockAlliances(count_);
    Answer(std::move(response));
}

void GetAllianceRecommendationsCommand::Apply(GetAllianceRecommendationsResponse& response) {
    if (found_) found_(MakeGuilds(response.alliances));
}
void GetAllianceRecommendationsCommand::HandleMocked() {
    GetAllianceRecommendationsResponse response;
    response.alliances = MockAllianceTOsGenerator::CreateMockAlliances(3);
    Answer(std::move(response));
}

void GetAllianceMembershipCommand::Apply(GetAllianceMembershipResponse& response) {
    // Three outcomes: no member gives two nulls, a member without a guild comes alone, and
    // otherwise he is put into the new guild before both are handed out.
    if (!response.member) return answered_(nullptr, nullptr);
    const auto member = std::make_shared<GuildMember>(*response.member);
    if (!response.alliance) return answered_(nullptr, member);
    const auto guild = std::make_shared<Guild>(*response.alliance);
    guild->AddMember(member);
    answered_(guild, member);
}

}  // namespace grindle
