/*
 * Declares the calls by which a player founds, finds, joins and leaves guilds and keeps his data
 * in them current. Each command is built with the objects it works on and a callback;
 * PopulateRequest reads those objects for the request, and the answer reaches Apply or
 * HandleResponse. Commands that take a guild or member share ownership, so these live until the
 * command is gone. The search and the recommendations make new guilds instead.
 */
#pragma once

#include "social/guilds/guild_services.h"

namespace grindle {

using Succeeded = std::function<void()>;

// Founds a guild, whose first member is the player.
class CreateAllianceCommand : public GuildCommand<CreateAllianceRequest, CreateAllianceResponse,
                                                  AllianceRpcType::CreateAlliance> {
  public:
    // The guild is the caller's draft: its data and type are sent, and the answer is written into
    // the same object.
    CreateAllianceCommand(GuildPtr guild, GuildMemberPtr founder, Succeeded succeeded)
        : guild_(std::move(guild)),
          founder_(std::move(founder)),
          succeeded_(std::move(succeeded)) {}
    void HandleMocked() override;

  protected:
    void PopulateRequest(CreateAllianceRequest& request) override;
    // An answer without a guild is logged, and the callback is not called.
    void Apply(CreateAllianceResponse& response) override;

  private:
    const GuildPtr guild_;
    const GuildMemberPtr founder_;
    const Succeeded succeeded_;
};

// The service tells of large guilds in pages. Whoever wants the members calls it again for as long
// as there are more; the guild changes when all of them are known.
class GetAllianceMembersCommand
    : public GuildCommand<GetAllianceMembersRequest, GetAllianceMembersResponse,
                          AllianceRpcType::GetAllianceMembers> {
  public:
    // One object serves for all pages, since the tokens and the members gathered so far live in
    // it.
    GetAllianceMembersCommand(GuildPtr guild, Succeeded succeeded)
        : guild_(std::move(guild)), succeeded_(std::move(succeeded)) {}
    void HandleMocked() override;
    // Whether there is another page; not after an error.
    bool HasMore() const { return !nextPageToken_.empty(); }

  protected:
    void PopulateRequest(GetAllianceMembersRequest& request) override;
    void Apply(GetAllianceMembersResponse& response) override;

  private:
    const GuildPtr guild_;
    const Succeeded succeeded_;
    // Gathered over the pages and handed to the guild after the last one; emptied when a first
    // page is asked for.
    List<Box<AllianceMemberTO>> members_;
    // The token of the page asked for last, kept to notice an answer that points back to the same
    // page.
    std::string pageToken_;
    // Empty before the first call, while a call is under way and after the last page.
    std::string nextPageToken_;
};

// Asks to join a guild. The service may let the player in at once or give another result; the
// callback, if there is one, hears of each result that comes, not just of success.
class JoinAllianceRequestCommand : public GuildCommand<JoinAllianceRequest, JoinAllianceResponse,
                                                       AllianceRpcType::JoinAllianceRequest> {
  public:
    using Answered = std::function<void(JoinAllianceResult)>;
    JoinAllianceRequestCommand(GuildPtr guild, GuildMemberPtr member, Answered answered)
        : guild_(std::move(guild)), member_(std::move(member)), answered_(std::move(answered)) {}
    void HandleMocked() override;

  protected:
    // Also writes the guild's id into the member, before it is known whether he gets in.
    void PopulateRequest(JoinAllianceRequest& request) override;
    void Apply(JoinAllianceResponse& response) override;

  private:
    const GuildPtr guild_;
    const GuildMemberPtr member_;
    const Answered answered_;
};

// The player leaves his guild. He is gone from the list at once, whatever the service says.
class LeaveAllianceCommand : public GuildCommand<LeaveAllianceRequest, LeaveAllianceResponse,
                                                 AllianceRpcType::LeaveAlliance> {
  public:
    LeaveAllianceCommand(GuildPtr guild, GuildMemberPtr member, Succeeded succeeded)
        : guild_(std::move(guild)), member_(std::move(member)), succeeded_(std::move(succeeded)) {}
    // HandleResponse ignores what the answer says, so an empty one will do.
    void HandleMocked() override { Answer({}); }

  protected:
    void PopulateRequest(LeaveAllianceRequest& request) override;
    // Replaces the base version, which would log an answer without a body and not call Apply. Here
    // such an answer is a success too.
    void HandleResponse(LeaveAllianceResponse*) override { succeeded_(); }  // it has nothing to say
    void Apply(LeaveAllianceResponse&) override {}

  private:
    const GuildPtr guild_;
    const GuildMemberPtr member_;
    const Succeeded succeeded_;
};

using GuildsFound = std::function<void(std::vector<GuildPtr>)>;

// Looks for guilds by text, one stretch of the results at a time: with a count of 20, an offset of
// 40 asks for the third stretch.
class SearchAlliancesCommand : public GuildCommand<SearchAlliancesRequest, SearchAlliancesResponse,
                                                   AllianceRpcType::SearchAlliances> {
  public:
    SearchAlliancesCommand(std::string term, int count, int offset, GuildsFound found)
        : term_(std::move(term)), count_(count), offset_(offset), found_(std::move(found)) {}
    // The mock heeds the count alone; text and offset make no difference to it.
    void HandleMocked() override;

  protected:
    void PopulateRequest(SearchAlliancesRequest& request) override;
    void Apply(SearchAlliancesResponse& response) override;

  private:
    const std::string term_;
    const int count_;
    const int offset_;
    const GuildsFound found_;
};

// Asks for guilds to suggest to the player. The request carries nothing from here, so the choice
// is the service's.
class GetAllianceRecommendationsCommand
    : public GuildCommand<GetAllianceRecommendationsRequest, GetAllianceRecommendationsResponse,
                          AllianceRpcType::GetAllianceRecommendations> {
  public:
    explicit GetAllianceRecommendationsCommand(GuildsFound found) : found_(std::move(found)) {}
    void HandleMocked() override;

  protected:
    void PopulateRequest(GetAllianceRecommendationsRequest&) override {}
    void Apply(GetAllianceRecommendationsResponse& response) override;

  private:
    const GuildsFound found_;
};

// Asks for the player's own guild, if he has one.
class GetAllianceMembershipCommand
    : public GuildCommand<GetAllianceMembershipRequest, GetAllianceMembershipResponse,
                          AllianceRpcType::GetAllianceMembership> {
  public:
    // Guild and member may both be missing.
    using Answered = std::function<void(GuildPtr guild, GuildMemberPtr member)>;
    explicit GetAllianceMembershipCommand(Answered answered) : answered_(std::move(answered)) {}
    void HandleMocked() override { Answer({}); }

  protected:
    void PopulateRequest(GetAllianceMembershipRequest&) override {}
    // Makes new objects for both; a guild that comes back holds this one member until its list is
    // loaded.
    void Apply(GetAllianceMembershipResponse& response) override;

  private:
    const Answered answered_;
};

// Tells the guild the player's new name or face.
class UpdatePlayerDataCommand
    : public GuildCommand<UpdatePlayerDataRequest, UpdatePlayerDataResponse,
                          AllianceRpcType::UpdatePlayerData> {
  public:
    UpdatePlayerDataCommand(GuildMemberPtr member, Succeeded succeeded)
        : member_(std::move(member)), succeeded_(std::move(succeeded)) {}
    void HandleMocked() override { Answer({}); }

  protected:
    // Sends the whole player record as it is at this moment, so the member must be changed before
    // the call is made.
    void PopulateRequest(UpdatePlayerDataRequest& request) override {
        request.data = member_->TO().data;
    }
    // As with leaving, an answer without a body counts as success, which the base version would
    // not allow.
    void HandleResponse(UpdatePlayerDataResponse*) override {
        if (succeeded_) succeeded_();
    }
    // Not reached from the HandleResponse above, but the base class demands it.
    void Apply(UpdatePlayerDataResponse&) override {}

  private:
    const GuildMemberPtr member_;
    const Succeeded succeeded_;
};

}  // namespace grindle
