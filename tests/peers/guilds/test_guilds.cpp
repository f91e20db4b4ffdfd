/*
 * Keeps guilds in memory and plays the alliance server for them. Calls come in through
 * TestAllianceService, which binds each call type to a method of TestGuilds or to a fixed answer.
 * The methods look up the player by his account's varnel, change the guild, and tell its topic
 * what happened. Seasons and days end when EndSeason and EndDay are called, not when the clock
 * gets there; the stored end times only serve to compute the time left.
 */
#include "peers/guilds/test_guilds.h"

#include <algorithm>

#include "foundation/time/server_time.h"
#include "peers/refusal.h"
#include "social/guilds/mock_alliances.h"

namespace grindle {
namespace {

constexpr int kMostMembers = 50;
constexpr int kDailyLimit = 500;
// In milliseconds, like Now(): 86,400,000.
constexpr int64_t kDay = 24 * 3600 * 1000;

int64_t Now() {
    return DateTimeToUnixMs(ServerTime().GetCurrentTime());
}

GameAllianceMemberDataTO& GameDataOf(AllianceMemberTO& member) {
    auto& data = member.data.Make().customData;
    // Custom data that is missing or of another type is replaced by a fresh record, which is what
    // makes the cast below valid. Whatever the other type held is lost.
    if (!As<GameAllianceMemberDataTO>(data.Get())) {
        data = Box<CustomAllianceMemberDataTO>(AnyBox(new GameAllianceMemberDataTO()));
    }
    return static_cast<GameAllianceMemberDataTO&>(*data);
}

}  // namespace

TestGuilds::TestGuilds(TestTopics& topics)
    : topics_(topics), seasonEnd_(Now() + 7 * kDay), dayEnd_(Now() + kDay) {
    // One guild for each outcome of Join: 12 of 50 lets a player in, the one by request makes him
    // wait, and 20 of 20 is full.
    Open("Lamplighters", AllianceType::Open, 12, kMostMembers);
    Open("Quiet Corner", AllianceType::ByRequest, 4, kMostMembers);
    Open("Full House", AllianceType::Open, 20, 20);
}

TestGuilds::Guild& TestGuilds::Open(const std::string& name, AllianceType type, int members,
                                    int most) {
    // The first guild is "guild-1". Counting works as long as guilds stay in the map, and Leave
    // keeps even an empty one.
    const std::string id = "guild-" + std::to_string(guilds_.size() + 1);
    Guild& guild = guilds_[id];
    guild.record.id = id;
    guild.record.data.Make().name = name;
    guild.record.type = type;
    guild.record.maxMemberCount = most;
    for (const auto& member : MockAllianceTOsGenerator::CreateFakeMembers(members, id)) {
        guild.members.push_back(*member);
    }
    guild.record.memberCount = members;
    return guild;
}

// --- Who is where

TestGuilds::Guild& TestGuilds::GetGuild(const std::string& id) {
    // For ids that come from a client: an unknown one becomes an error in the answer to that call.
    const auto found = guilds_.find(id);
    if (found == guilds_.end()) throw Refusal(404, "There is no such guild any more.");
    return found->second;
}

TestGuilds::Guild* TestGuilds::GuildOf(const std::string& varnel) {
    const AllianceMemberTO* member = FindMember(varnel);
    // A member's allianceId has to name a guild in the map, as at() throws for any other.
    return member ? &guilds_.at(member->allianceId) : nullptr;
}

// Searches all guilds and stops at the first match, which is enough because Found and Join refuse
// a player who has a guild. Each member must have data, as it is read without a check. The pointer
// is good only until that guild's members change.
AllianceMemberTO* TestGuilds::FindMember(const std::string& varnel) {
    for (auto& [id, guild] : guilds_) {
        for (AllianceMemberTO& member : guild.members) {
            if (member.data->varnel == varnel) return &member;
        }
    }
    return nullptr;
}

// Adds a member, whose account says who he is, not he.
AllianceMemberTO& TestGuilds::Add(Guild& guild, const AllianceMemberDataTO& player,
                                  const std::string& varnel) {
    AllianceMemberTO& member = guild.members.emplace_back();
    member.allianceId = guild.record.id;
    // The order matters: the client's data is copied whole, then the account's id and the fresh
    // online state and contribution overwrite what it claimed.
    member.data = player;
    member.data->varnel = varnel;
    GameDataOf(member).isOnline = true;
    GameDataOf(member).seasonContribution = 0;
    guild.record.memberCount = static_cast<int>(guild.members.size());
    return member;
}

template <class Notice>
void TestGuilds::TellMembers(const Guild& guild, const Notice& notice) {
    topics_.Tell("alliance_" + guild.record.id, notice);
}

// --- Coming and going

CreateAllianceResponse TestGuilds::Found(const CreateAllianceRequest& request,
                                         const TestAccount& player) {
    // All checks come before Open, so a refused call leaves no guild behind. Names are compared
    // exactly, so another case makes another name.
    if (GuildOf(player.varnel)) throw Refusal(409, "You are in a guild already.");
    const std::string name = request.data ? request.data->name : "";
    const bool isTaken = std::ranges::any_of(
        guilds_, [&](const auto& entry) { return entry.second.record.data->name == name; });
    if (name.empty() || isTaken) throw Refusal(409, "This name is taken.");
    Guild& guild = Open(name, request.type, 0, kMostMembers);
    // The guild opens without made-up members, so the founder is the first and the count becomes
    // 1. The record is copied into the answer after that, to carry this count.
    Add(guild, request.player ? *request.player : AllianceMemberDataTO(), player.varnel).role =
        AllianceRole::Owner;
    CreateAllianceResponse answer;
    answer.alliance = guild.record;
    return answer;
}

JoinAllianceResponse TestGuilds::Join(const JoinAllianceRequest& request,
                                      const TestAccount& player) {
    Guild& guild = GetGuild(request.allianceId);
    if (GuildOf(player.varnel)) throw Refusal(409, "You are in a guild already.");
    JoinAllianceResponse answer;
    // Being full counts first: a full guild that takes requests answers AllianceFull, not
    // WaitingApproval.
    if (guild.record.memberCount >= guild.record.maxMemberCount) {
        answer.result = JoinAllianceResult::AllianceFull;
    } else if (guild.record.type == AllianceType::ByRequest) {
        // No request is stored, so the player stays without a guild and can join another.
        answer.result = JoinAllianceResult::WaitingApproval;
    } else {
        answer.result = JoinAllianceResult::Joined;
        answer.membership =
            Add(guild, request.player ? *request.player : AllianceMemberDataTO(), player.varnel);
        // Copied after Add, so that the count includes the newcomer: 13 for a guild that had 12.
        answer.alliance = guild.record;
        PlayerJoinedAllianceNotification joined;
        joined.player = answer.membership;
        TellMembers(guild, joined);
        topics_.Tell("chat_" + guild.record.id, joined);
    }
    return answer;
}

LeaveAllianceResponse TestGuilds::Leave(const LeaveAllianceRequest& request,
                                        const TestAccount& player) {
    Guild& guild = GetGuild(request.allianceId);
    // Looks only in the guild that the request names, so a member of another guild is refused here
    // too.
    const auto member = std::ranges::find_if(
        guild.members, [&](const auto& other) { return other.data->varnel == player.varnel; });
    if (member == guild.members.end()) throw Refusal(404, "You are not in this guild.");
    PlayerLeftAllianceNotification left;
    // A copy, taken before the erasing, since the notice still needs the member afterwards.
    left.player = *member;
    guild.members.erase(member);
    guild.record.memberCount = static_cast<int>(guild.members.size());
    TellMembers(guild, left);
    topics_.Tell("chat_" + guild.record.id, left);
    return {};
}

GetAllianceMembersResponse TestGuilds::ListMembers(const GetAllianceMembersRequest& request) {
    constexpr size_t kPage = 10;
    GetAllianceMembersResponse answer;
    const auto& members = GetGuild(request.allianceId).members;
    // The page token is the index of the next member, and an empty one reads as 0. Of 12 members
    // the first page has 0 to 9 and the token "10", the second has 10 and 11 and no token. A start
    // past the end gives an empty last page.
    const size_t start = std::strtoul(request.pageToken.c_str(), nullptr, 10);
    const size_t end = std::min(start + kPage, members.size());
    for (size_t i = start; i < end; ++i) answer.members.emplace_back(members[i]);
    if (end < members.size()) answer.nextPageToken = std::to_string(end);
    return answer;
}

GetAllianceMembershipResponse TestGuilds::GetMembership(const TestAccount& player) {
    GetAllianceMembershipResponse answer;
    // Having no guild is no error here: the answer just stays empty.
    if (const AllianceMemberTO* member = FindMember(player.varnel)) {
        answer.member = *member;
        answer.alliance = guilds_.at(member->allianceId).record;
    }
    return answer;
}

GetAllianceRecommendationsResponse TestGuilds::Recommend() const {
    GetAllianceRecommendationsResponse answer;
    // Lists every guild, with full ones and those by request among them.
    for (const auto& [id, guild] : guilds_) answer.alliances.emplace_back(guild.record);
    return answer;
}

UpdatePlayerDataResponse TestGuilds::Update(const UpdatePlayerDataRequest& request,
                                            const TestAccount& player) {
    AllianceMemberTO* member = FindMember(player.varnel);
    if (!member || !request.data) throw Refusal(404, "You are in no guild.");
    // Of what the client sends, only the name and the avatar are taken; its role, contribution and
    // online state stay as the server has them. Without game data of the known type the avatar
    // stays too.
    const auto* told = As<GameAllianceMemberDataTO>(request.data->customData.Get());
    member->data->name = request.data->name;
    if (told) GameDataOf(*member).avatarId = told->avatarId;
    PlayerInfoUpdatedNotification changed;
    changed.player = *member;
    TellMembers(guilds_.at(member->allianceId), changed);
    return {};
}

void TestGuilds::SetOnline(const std::string& varnel, bool isOnline) {
    AllianceMemberTO* member = FindMember(varnel);
    // Repeated news stops here, so guildmates hear only of real changes.
    if (!member || GameDataOf(*member).isOnline == isOnline) return;
    GameDataOf(*member).isOnline = isOnline;
    const Guild& guild = guilds_.at(member->allianceId);
    if (isOnline) {
        GuildmateOnlineNotification notice;
        notice.varnel = varnel;
        return TellMembers(guild, notice);
    }
    GuildmateOfflineNotification notice;
    notice.varnel = varnel;
    TellMembers(guild, notice);
}

void TestGuilds::SetMatch(const std::string& varnel, const std::string& room) {
    AllianceMemberTO* member = FindMember(varnel);
    if (!member || GameDataOf(*member).currentMatch == room) return;
    GameDataOf(*member).currentMatch = room;
    const Guild& guild = guilds_.at(member->allianceId);
    // An empty room means that the match is over. Going straight from one room to another sends
    // just the new room, with no notice of the old one's end.
    if (!room.empty()) {
        EnableGuildmateMatchNotification notice;
        notice.varnel = varnel;
        notice.roomId = room;
        return TellMembers(guild, notice);
    }
    DisableGuildmateMatchNotification notice;
    notice.varnel = varnel;
    TellMembers(guild, notice);
}

// --- The season

template <class Response>
void TestGuilds::WriteSeason(const std::string& varnel, Response& response) {
    // Without a guild the score and the contribution keep their defaults, while the limit and the
    // times are still filled in.
    if (AllianceMemberTO* member = FindMember(varnel)) {
        response.allianceTotalizerScore = guilds_.at(member->allianceId).points;
        response.contribution = static_cast<int>(GameDataOf(*member).seasonContribution);
    }
    response.dailyContributionLimit = kDailyLimit;
    response.millisToTotalizerReset = seasonEnd_ - Now();
    response.millisToDailyLimitReset = dayEnd_ - Now();
}

// Adds the guild part to a sync answer; the season is there for players without a guild too.
void TestGuilds::Describe(const std::string& varnel, SyncResponse& response) {
    if (const Guild* guild = GuildOf(varnel)) response.alliance = guild->record;
    response.seasonId = "season-" + std::to_string(season_);
    WriteSeason(varnel, response);
}

SubmitGuildSeasonResponse TestGuilds::Submit(int score, const TestAccount& player) {
    AllianceMemberTO* member = FindMember(player.varnel);
    if (!member) throw Refusal(404, "You are in no guild.");
    Guild& guild = guilds_.at(member->allianceId);
    GameAllianceMemberDataTO& data = GameDataOf(*member);
    // What is left of today's limit. With 450 given, a score of 80 counts as 50, and a negative
    // one as 0. The clamp needs room to be at least 0, which holds because a contribution starts
    // at 0 and grows by no more than the room.
    const int room = kDailyLimit - static_cast<int>(data.seasonContribution);
    const int counted = std::clamp(score, 0, room);
    guild.points += counted;
    data.seasonContribution += static_cast<uint32_t>(counted);
    GuildTotalizerChangedNotification notice;
    notice.newScore = static_cast<uint32_t>(guild.points);
    notice.seasonId = "season-" + std::to_string(season_);
    notice.varnel = player.varnel;
    // The part that counted just now, whereas the answer below carries the player's sum. The
    // notice goes out even when nothing counted.
    notice.contribution = static_cast<uint32_t>(counted);
    TellMembers(guild, notice);
    SubmitGuildSeasonResponse answer;
    WriteSeason(player.varnel, answer);
    return answer;
}

void TestGuilds::EndSeason() {
    ++season_;
    seasonEnd_ = Now() + 7 * kDay;
    for (auto& [id, guild] : guilds_) {
        GuildSeasonFinishedNotification notice;
        // Reads the final score and clears it in one step, so the notice has the old points and
        // the guild starts again from 0.
        notice.score = static_cast<uint32_t>(std::exchange(guild.points, 0));
        notice.seasonId = "season-" + std::to_string(season_);
        notice.millisToTotalizerReset = static_cast<uint64_t>(seasonEnd_ - Now());
        for (AllianceMemberTO& member : guild.members) GameDataOf(member).seasonContribution = 0;
        TellMembers(guild, notice);
    }
}

void TestGuilds::EndDay() {
    dayEnd_ = Now() + kDay;
    for (auto& [id, guild] : guilds_) {
        GuildTotalizerDailyLimitResetNotification notice;
        notice.millisToDailyLimitReset = static_cast<uint64_t>(dayEnd_ - Now());
        // The daily limit is measured against this field, so clearing it gives each member the
        // full 500 again. The guild's points and the season stay.
        for (AllianceMemberTO& member : guild.members) GameDataOf(member).seasonContribution = 0;
        TellMembers(guild, notice);
    }
}

// --- Calls

TestAllianceService::TestAllianceService(std::string name, TestGuilds& guilds)
    : name_(std::move(name)) {
    using Type = AllianceRpcType;
    // Takes the request and response types from the method's signature, so a line below needs only
    // the call and the method. The handlers keep a reference to the guilds, which therefore must
    // outlive this service.
    const auto on = [this, &guilds]<class Request, class Response>(
                        Type type,
                        Response (TestGuilds::*answer)(const Request&, const TestAccount&)) {
        On<Request, Response>(type, [&guilds, answer](const auto& request, const auto& player) {
            return (guilds.*answer)(request, player);
        });
    };
    on(Type::CreateAlliance, &TestGuilds::Found);
    on(Type::JoinAllianceRequest, &TestGuilds::Join);
    on(Type::LeaveAlliance, &TestGuilds::Leave);
    on(Type::UpdatePlayerData, &TestGuilds::Update);
    // These three methods don't take both a request and a player, so they don't fit the helper
    // above and get a lambda each.
    On<GetAllianceMembersRequest, GetAllianceMembersResponse>(
        Type::GetAllianceMembers,
        [&guilds](const auto& request, const auto&) { return guilds.ListMembers(request); });
    On<GetAllianceMembershipRequest, GetAllianceMembershipResponse>(
        Type::GetAllianceMembership,
        [&guilds](const auto&, const auto& player) { return guilds.GetMembership(player); });
    On<GetAllianceRecommendationsRequest, GetAllianceRecommendationsResponse>(
        Type::GetAllianceRecommendations,
        [&guilds](const auto&, const auto&) { return guilds.Recommend(); });

    // Calls that the game never makes have the same answer always.
    const auto always = [this]<class Request, class Response>(Type type, const Request&,
                                                              const Response& answer) {
        // The request is passed only for its type. The answer is copied into the handler, as the
        // temporaries below are gone after their line.
        On<Request, Response>(type, [answer](const auto&, const auto&) { return answer; });
    };
    // These need their lines all the same: a call type without a handler is refused with 404.
    always(Type::GetAlliance, GetAllianceRequest(), GetAllianceResponse());
    always(Type::CancelJoinAllianceRequest, CancelJoinAllianceRequest(),
           CancelJoinAllianceResponse());
    always(Type::AcceptJoinAllianceRequest, AcceptJoinAllianceRequest(),
           AcceptJoinAllianceResponse());
    always(Type::RejectJoinAllianceRequest, RejectJoinAllianceRequest(),
           RejectJoinAllianceResponse());
    always(Type::GetAllianceMembershipRequests, GetAllianceMembershipRequestsRequest(),
           GetAllianceMembershipRequestsResponse());
    always(Type::SearchAlliances, SearchAlliancesRequest(), SearchAlliancesResponse());
    always(Type::UpdateAllianceCustomData, UpdateAllianceCustomDataRequest(),
           UpdateAllianceDataResponse());
    // Five calls share one request type and one response type, so a loop registers them.
    for (const Type type :
         {Type::UpdateAllianceCountry, Type::UpdateAllianceDescription, Type::UpdateAllianceLang,
          Type::UpdateAllianceName, Type::UpdateAllianceTopic}) {
        always(type, UpdateAllianceTextRequest(), UpdateAllianceDataResponse());
    }
    // Removes nobody; the guild's members and count stay as they are.
    always(Type::KickAllianceMember, KickAllianceMemberRequest(), KickAllianceMemberResponse());
}

}  // namespace grindle
