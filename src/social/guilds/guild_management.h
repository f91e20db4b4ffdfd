/*
 * Declares the calls for running a guild: fetching its record, handling requests to join, removing
 * members and changing its data. Two templates carry the calls that differ just in their types,
 * one for accepting and rejecting players, the other for changing a single part of the data. Each
 * command shares ownership of its guild, and an answer that brings news is written into that same
 * object, so whoever holds the guild sees it.
 */
#pragma once

#include "social/guilds/guild_services.h"

namespace grindle {

// What those who look after a guild do: they let players in or not, send members away, and say what
// the guild is called and about. Each callback may be empty.

class GetAllianceCommand
    : public GuildCommand<GetAllianceRequest, GetAllianceResponse, AllianceRpcType::GetAlliance> {
  public:
    // The id is given apart from the guild, so that the result may be a blank Guild that gets its
    // own id from the answer.
    GetAllianceCommand(std::string id, GuildPtr result, std::function<void()> succeeded)
        : id_(std::move(id)), result_(std::move(result)), succeeded_(std::move(succeeded)) {}
    void HandleMocked() override;

  protected:
    void PopulateRequest(GetAllianceRequest& request) override { request.allianceId = id_; }
    // Fills the result in place before the callback runs; the callback gets no argument, as the
    // caller already holds the guild.
    void Apply(GetAllianceResponse& response) override;

  private:
    const std::string id_;
    const GuildPtr result_;
    const std::function<void()> succeeded_;
};

// --- Who wants to join

// The player takes back his request to join.
class CancelJoinAllianceCommand
    : public GuildCommand<CancelJoinAllianceRequest, CancelJoinAllianceResponse,
                          AllianceRpcType::CancelJoinAllianceRequest> {
  public:
    CancelJoinAllianceCommand(GuildPtr guild, std::function<void()> succeeded)
        : guild_(std::move(guild)), succeeded_(std::move(succeeded)) {}

  protected:
    void PopulateRequest(CancelJoinAllianceRequest& request) override;
    // Changes nothing in the guild; a caller who shows the request updates that himself in the
    // callback.
    void Apply(CancelJoinAllianceResponse& response) override;

  private:
    const GuildPtr guild_;
    const std::function<void()> succeeded_;
};

// Answers the request of a player, which is over unless the service says otherwise.
template <class Request, class Response, class Result, AllianceRpcType kRpcType, Result kDone>
class AnswerMembershipRequestCommand : public GuildCommand<Request, Response, kRpcType> {
  public:
    // The player is named by his varnel alone, since someone who waits has no GuildMember in the
    // guild yet.
    AnswerMembershipRequestCommand(GuildPtr guild, std::string varnel,
                                   std::function<void(Result)> answered)
        : guild_(std::move(guild)), varnel_(std::move(varnel)), answered_(std::move(answered)) {}

  protected:
    void PopulateRequest(Request& request) override {
        request.allianceId = guild_->Id();
        request.varnel = varnel_;
    }
    void Apply(Response& response) override {
        // kDone is the one result that settles the request: Joined for accepting, Rejected for
        // declining. With any other result the request stays in the list, and the callback can
        // tell why from the value it gets.
        if (response.result == kDone) guild_->RemoveMembershipRequest(varnel_);
        // Called after the removal, so a screen that redraws from the guild no longer finds the
        // settled request.
        if (answered_) answered_(response.result);
    }

  private:
    const GuildPtr guild_;
    const std::string varnel_;
    const std::function<void(Result)> answered_;
};
using AcceptJoinAllianceCommand = AnswerMembershipRequestCommand<
    AcceptJoinAllianceRequest, AcceptJoinAllianceResponse, AcceptJoinAllianceResult,
    AllianceRpcType::AcceptJoinAllianceRequest, AcceptJoinAllianceResult::Joined>;
using RejectJoinAllianceCommand = AnswerMembershipRequestCommand<
    RejectJoinAllianceRequest, RejectJoinAllianceResponse, RejectJoinAllianceResult,
    AllianceRpcType::RejectJoinAllianceRequest, RejectJoinAllianceResult::Rejected>;

// Asks for a page of the requests to join; the guild has the token of the next one.
class GetAllianceMembershipRequestsCommand
    : public GuildCommand<GetAllianceMembershipRequestsRequest,
                          GetAllianceMembershipRequestsResponse,
                          AllianceRpcType::GetAllianceMembershipRequests> {
  public:
    // Each object asks for one fixed page. To go on, make another with the guild's
    // MembershipRequestsNextPageToken().
    GetAllianceMembershipRequestsCommand(GuildPtr guild, std::string pageToken,
                                         std::function<void(Guild&)> succeeded)
        : guild_(std::move(guild)),
          pageToken_(std::move(pageToken)),
          succeeded_(std::move(succeeded)) {}

  protected:
    void PopulateRequest(GetAllianceMembershipRequestsRequest& request) override;
    // Merges the page into the guild's requests, so calling for the same page twice lists nobody
    // twice.
    void Apply(GetAllianceMembershipRequestsResponse& response) override;

  private:
    const GuildPtr guild_;
    const std::string pageToken_;
    const std::function<void(Guild&)> succeeded_;
};

// --- Members, and the guild itself

class KickAllianceMemberCommand
    : public GuildCommand<KickAllianceMemberRequest, KickAllianceMemberResponse,
                          AllianceRpcType::KickAllianceMember> {
  public:
    // Takes the member himself and not just his varnel, which keeps him alive for the callback
    // after the guild has let go of him.
    KickAllianceMemberCommand(GuildPtr guild, GuildMemberPtr member,
                              std::function<void()> succeeded)
        : guild_(std::move(guild)), member_(std::move(member)), succeeded_(std::move(succeeded)) {}

  protected:
    void PopulateRequest(KickAllianceMemberRequest& request) override;
    void Apply(KickAllianceMemberResponse& response) override;

  private:
    const GuildPtr guild_;
    const GuildMemberPtr member_;
    const std::function<void()> succeeded_;
};

// Gives one part of the guild's data another value.
template <class Request, AllianceRpcType kRpcType, auto Part>
class UpdateAllianceDataCommand
    : public GuildCommand<Request, UpdateAllianceDataResponse, kRpcType> {
  public:
    using Value = std::remove_cvref_t<decltype(std::declval<AllianceDataTO>().*Part)>;

    // Value is the type of the member that Part points to, so for &AllianceDataTO::name it is the
    // type of that name, and a value that doesn't convert to it fails to compile.
    UpdateAllianceDataCommand(GuildPtr guild, Value value, std::function<void()> succeeded)
        : guild_(std::move(guild)), value_(std::move(value)), succeeded_(std::move(succeeded)) {}
    void HandleMocked() override {
        // Written before the record is copied into the response, so that the mocked answer already
        // carries the new value, as a real one would.
        guild_->Data().*Part = value_;
        UpdateAllianceDataResponse response;
        response.alliance = guild_->TO();
        // Answer belongs to a base class that depends on the template's parameters, so without
        // this-> the compiler would not look for it there.
        this->Answer(std::move(response));
    }

  protected:
    void PopulateRequest(Request& request) override {
        request.allianceId = guild_->Id();
        // Just the one value is sent, so other parts of the data that changed on the service
        // meanwhile are not overwritten from here.
        request.data = value_;
    }
    void Apply(UpdateAllianceDataResponse& response) override {
        // Outside the mock, the guild shows the new value when the service sends its record back,
        // not before. That record replaces the whole old one, so even a new name makes
        // MemberCount() rely on the service's count again and the member list due for loading.
        if (response.alliance) guild_->PopulateFromTO(*response.alliance);
        if (succeeded_) succeeded_();
    }

  private:
    const GuildPtr guild_;
    const Value value_;
    const std::function<void()> succeeded_;
};
using UpdateAllianceDataNameCommand =
    UpdateAllianceDataCommand<UpdateAllianceTextRequest, AllianceRpcType::UpdateAllianceName,
                              &AllianceDataTO::name>;
using UpdateAllianceDataDescriptionCommand =
    UpdateAllianceDataCommand<UpdateAllianceTextRequest, AllianceRpcType::UpdateAllianceDescription,
                              &AllianceDataTO::description>;
using UpdateAllianceDataTopicCommand =
    UpdateAllianceDataCommand<UpdateAllianceTextRequest, AllianceRpcType::UpdateAllianceTopic,
                              &AllianceDataTO::topic>;
using UpdateAllianceDataLangCommand =
    UpdateAllianceDataCommand<UpdateAllianceTextRequest, AllianceRpcType::UpdateAllianceLang,
                              &AllianceDataTO::lang>;
using UpdateAllianceDataCountryCommand =
    UpdateAllianceDataCommand<UpdateAllianceTextRequest, AllianceRpcType::UpdateAllianceCountry,
                              &AllianceDataTO::country>;
using UpdateAllianceCustomDataCommand =
    UpdateAllianceDataCommand<UpdateAllianceCustomDataRequest,
                              AllianceRpcType::UpdateAllianceCustomData,
                              &AllianceDataTO::customData>;

}  // namespace grindle
