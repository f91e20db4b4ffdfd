/*
 * Fills requests and applies answers for looking after a guild. Changes are made to the caller's
 * guild once the answer is there, and the callback follows them.
 */
#include "social/guilds/guild_management.h"

#include "social/guilds/mock_alliances.h"

namespace grindle {

void GetAllianceCommand::Apply(GetAllianceResponse& response) {
    // An answer without a guild leaves the result as it was, yet still counts as success.
    if (response.alliance) result_->PopulateFromTO(*response.alliance);
    if (succeeded_) succeeded_();
}
void GetAllianceCommand::HandleMocked() {
    GetAllianceResponse response;
    response.alliance = MockAllianceTOsGenerator::CreateMockAlliance();
    Answer(std::move(response));
}

void CancelJoinAllianceCommand::PopulateRequest(CancelJoinAllianceRequest& request) {
    request.allianceId = guild_->Id();
}
void CancelJoinAllianceCommand::Apply(CancelJoinAllianceResponse&) {
    if (succeeded_) succeeded_();
}

void GetAllianceMembershipRequestsCommand::PopulateRequest(
    GetAllianceMembershipRequestsRequest& request) {
    request.allianceId = guild_->Id();
    request.pageToken = pageToken_;
}
void GetAllianceMembershipRequestsCommand::Apply(GetAllianceMembershipRequestsResponse& response) {
    // The token is stored in the guild, where the caller finds it to ask for the next page.
    guild_->LoadMembershipRequests(response.requests, response.nextPageToken);
    if (succeeded_) succeeded_(*guild_);
}

void KickAllianceMemberCommand::PopulateRequest(KickAllianceMemberRequest& request) {
    request.allianceId = guild_->Id();
    request.varnel = member_->Varnel();
}
void KickAllianceMemberCommand::Apply(KickAllianceMemberResponse&) {
    // Removed after the service has agreed, unlike a player who leaves by himself. The command
    // holds the member, so his varnel stays valid during the removal.
    guild_->RemoveMember(member_->Varnel());
    if (succeeded_) succeeded_();
}

}  // namespace grindle
