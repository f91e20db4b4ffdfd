/*
 * Tests guilds in two ways. GuildTest works on a guild object alone: its member list, its count
 * and the event for changes. GuildCalls runs commands through the service on a recorded network,
 * where a call stays open until the test answers it. Each of those tests executes a command,
 * passes a response and perhaps an error code to AnswerCall, and then looks at the guild and at
 * told, which collects what the callbacks said.
 */
#include <gtest/gtest.h>

#include "net/backend/support/recorded_network.h"
#include "social/guilds/guild_commands.h"
#include "social/guilds/guild_management.h"
#include "support/captured_log.h"
#include "support/hex.h"

namespace grindle {
namespace {

AllianceMemberTO Player(const std::string& varnel) {
    AllianceMemberTO member;
    member.data.Make().varnel = varnel;
    return member;
}
List<Box<AllianceMemberTO>> Players(std::initializer_list<const char*> varnels) {
    List<Box<AllianceMemberTO>> members;
    for (const char* varnel : varnels) members.emplace_back(Player(varnel));
    return members;
}
// Puts a space after each name, the last one too, hence the space at the end of the expected
// texts.
std::string Names(const Guild& guild) {
    std::string names;
    for (const auto& member : guild.Members()) names += member->Varnel() + " ";
    return names;
}

struct GuildTest : testing::Test, Live {
    void OnChanged(Guild& changed) { counted = changed.MemberCount(); }
    int counted = 0;  // when it was told last
    Guild guild;
};

TEST_F(GuildTest, KeepsItsMembersInTheOrderOfTheService) {
    // Loaded in another order and with a default time, so that the next load has something to
    // reorder, drop and keep.
    guild.LoadMembers(Players({"C", "X", "A"}), DateTime());
    const GuildMemberPtr a = guild.FindMemberByVarnel("A");
    guild.MembersChanged.Add(Bind<&GuildTest::OnChanged>(this));
    // Fifty years of 365 days, far more than the 86400 seconds asked about after the default time
    // of the first load.
    const DateTime now = DateTime(std::chrono::hours(24 * 365 * 50));
    EXPECT_FALSE(guild.HasMembersBeenLoadedRecently(86400, now));
    // A comes twice and the last record has no name, so five records make three members. X is
    // missing and has to go.
    auto members = Players({"A", "B", "C", "A"});
    members.emplace_back(AllianceMemberTO());  // nobody
    const CapturedLog log;
    guild.LoadMembers(members, now);
    EXPECT_EQ(Names(guild), "A B C ");
    // The same object as before the load: whoever holds a member still holds the right one
    // afterwards.
    EXPECT_EQ(guild.FindMemberByVarnel("A"), a);
    EXPECT_EQ(counted, 3);
    EXPECT_TRUE(guild.HasMembersBeenLoadedRecently(86400, now));
    // Adding a known member is an error, unlike AddOrUpdateMember below, which takes records of
    // known and new members.
    EXPECT_THROW(guild.AddMember(std::make_shared<GuildMember>(Player("A"))), Error);

    // News of the members may be lost. Until they are asked for again, those who are known count.
    guild.OutdateMembers();
    EXPECT_FALSE(guild.HasMembersBeenLoadedRecently(86400, now));
    guild.AddOrUpdateMember(Player("D"));
    EXPECT_EQ(guild.MemberCount(), 4);
    AllianceTO fresher;
    // While the list is outdated, the count of a fresh record wins: 7, though four members are
    // known.
    fresher.memberCount = 7;
    guild.PopulateFromTO(fresher);
    EXPECT_EQ(guild.MemberCount(), 7);
}

TEST_F(GuildTest, MembersKeepWhatARecordLacks) {
    GuildMember member(Player("A"));
    EXPECT_EQ(Text(member.CustomData().ToBytes()), "08 0A 12 00");
    // An empty record must not wipe out the name that the member already has.
    member.PopulateFromTO({});
    EXPECT_EQ(member.Varnel(), "A");
}

// Connects a service to a network that only records. The network, the handler and the service are
// declared before services, which is built from the first two and has the third registered in the
// constructor.
struct GuildCalls : testing::Test {
    GuildCalls() { services.Register(service); }

    CapturedLog log;
    RecordedNetwork network;
    RecordedHandler handler;
    GameAllianceService service;
    RpcServices services{network, handler, {}};
    GuildPtr guild = std::make_shared<Guild>(AllianceTO());
    GuildMemberPtr player = std::make_shared<GuildMember>(Player("me"));
    std::string told;
};

TEST_F(GuildCalls, OnlyWhoWasLetInIsAMember) {
    // Sends a new request and answers it at once, so each result is tried on the same guild, one
    // after the other.
    const auto join = [&](JoinAllianceResult result) {
        service.Execute(std::make_shared<JoinAllianceRequestCommand>(
            guild, player, [&](JoinAllianceResult answer) {
                told += std::to_string(static_cast<int>(answer)) + " ";
            }));
        JoinAllianceResponse answer;
        answer.result = result;
        network.AnswerCall(answer);
    };
    join(JoinAllianceResult::WaitingApproval);
    join(JoinAllianceResult::AllianceFull);
    EXPECT_TRUE(guild->Members().empty());
    join(JoinAllianceResult::Joined);
    EXPECT_EQ(Names(*guild), "me ");
    // The callback hears every answer, by the numbers of the results in the order of the calls,
    // but only Joined, which is 1, made a member.
    EXPECT_EQ(told, "2 3 1 ");
}

TEST_F(GuildCalls, ARefusalReachesWhoAsked) {
    const auto create =
        std::make_shared<CreateAllianceCommand>(guild, player, [&] { told += "founded "; });
    create->CustomErrorHandler = [&](int code, const std::string&) {
        told += "refused:" + std::to_string(code) + " ";
    };
    service.Execute(create);
    // With an error code the handler for errors is called in place of the callback for success,
    // and the founder is not added.
    network.AnswerCall(CreateAllianceResponse(), 409);
    EXPECT_EQ(told, "refused:409 ");
    EXPECT_TRUE(guild->Members().empty());
    EXPECT_TRUE(create->Finished());
    // A guild without an id could be neither seen nor left.
    service.Execute(create);
    // The call succeeds this time, but the response has no id in it. Neither callback adds to
    // told, and the command still counts as finished.
    network.AnswerCall(CreateAllianceResponse());
    EXPECT_EQ(told, "refused:409 ");
    EXPECT_TRUE(create->Finished());
}

TEST_F(GuildCalls, RequestsComeInPagesAndGoWithTheirAnswer) {
    // The pages overlap: b is on both, so four records make three requests.
    for (const auto& page : {std::vector{"a", "b"}, std::vector{"b", "c"}}) {
        service.Execute(std::make_shared<GetAllianceMembershipRequestsCommand>(
            guild, guild->MembershipRequestsNextPageToken(), nullptr));
        GetAllianceMembershipRequestsResponse answer;
        // The last name of a page serves as its token. The guild keeps it, and the next round
        // sends it along.
        answer.nextPageToken = page.back();
        for (const char* varnel : page) {
            AllianceMembershipRequestTO& request = answer.requests.emplace_back().Make();
            request.player.Make().varnel = varnel;
        }
        network.AnswerCall(answer);
    }
    EXPECT_EQ(guild->MemberRequests().size(), 3u);
    EXPECT_EQ(guild->MembershipRequestsNextPageToken(), "c");

    const auto accept = [&](AcceptJoinAllianceResult result) {
        service.Execute(std::make_shared<AcceptJoinAllianceCommand>(guild, "a", nullptr));
        AcceptJoinAllianceResponse answer;
        answer.result = result;
        network.AnswerCall(answer);
    };
    accept(AcceptJoinAllianceResult::AllianceFull);
    // The refused request stays, so it can be accepted later. Only Joined takes it off the list,
    // which leaves two.
    EXPECT_EQ(guild->MemberRequests().size(), 3u);
    accept(AcceptJoinAllianceResult::Joined);
    EXPECT_EQ(guild->MemberRequests().size(), 2u);
}

TEST_F(GuildCalls, MembersOfALargeGuildComeInPages) {
    guild->LoadMembers(Players({"old"}), DateTime());
    // One command object is executed for all pages, since it remembers where it is. Its callback
    // writes down the names once the members are complete.
    const auto command =
        std::make_shared<GetAllianceMembersCommand>(guild, [&] { told += Names(*guild); });
    const auto ask = [&](std::initializer_list<const char*> members, const char* next, int error) {
        service.Execute(command);
        const auto sent = network.Last<BatchRequest>();
        // Notes the token that was sent, followed by ">", so told shows which page each call asked
        // for.
        told += FromBytes<GetAllianceMembersRequest>(*sent->requests.back()->body)->pageToken + ">";
        GetAllianceMembersResponse answer;
        answer.members = Players(members);
        answer.nextPageToken = next;
        network.AnswerCall(answer, error);
        return command->HasMore();
    };
    EXPECT_TRUE(ask({"a", "b"}, "2", 0));
    EXPECT_FALSE(ask({}, "", 500));
    // Neither the first page nor the error has touched the old list. Members are replaced only
    // when the last page is in.
    EXPECT_EQ(Names(*guild), "old ");
    // After an error the pages come from the beginning.
    EXPECT_TRUE(ask({"a", "b"}, "2", 0));
    EXPECT_TRUE(ask({"c"}, "3", 0));
    // The answer to token "3" names "3" again. Following it would never end, so the command stops
    // there and keeps what it has.
    EXPECT_FALSE(ask({"d"}, "3", 0)) << "the same page again and again";
    // The tokens sent were none, 2, none, 2 and 3. The names follow once, without "old" and
    // without doubles from the attempt that failed.
    EXPECT_EQ(told, ">2>>2>3>a b c d ");
}

TEST_F(GuildCalls, ANewNameCountsOnceTheServiceHasTakenIt) {
    guild->Data().name = "Old";
    service.Execute(std::make_shared<UpdateAllianceDataNameCommand>(guild, "New", nullptr));
    const auto sent = network.Last<BatchRequest>();
    EXPECT_EQ(sent->requests.back()->rpcType, 18);
    // The guild keeps its old name while the call is open, so a refusal would leave nothing to
    // undo.
    EXPECT_EQ(guild->Data().name, "Old");
    UpdateAllianceDataResponse answer;
    answer.alliance.Make().data.Make().name = "New";
    network.AnswerCall(answer);
    // The response carries the new name in its record of the guild.
    EXPECT_EQ(guild->Data().name, "New");
}

TEST_F(GuildCalls, WithoutAServiceGuildsAreMadeUp) {
    // With this set no AnswerCall is needed: the results are there as soon as Execute returns.
    services.Config.Mocked = true;
    std::vector<GuildPtr> found;
    service.Execute(std::make_shared<SearchAlliancesCommand>(
        "", 4, 0, [&](std::vector<GuildPtr> guilds) { found = std::move(guilds); }));
    // Stops the test if the count is wrong, because found[0] is used next.
    ASSERT_EQ(found.size(), 4u);
    service.Execute(std::make_shared<GetAllianceMembersCommand>(found[0], nullptr));
    EXPECT_GE(found[0]->Members().size(), 2u);
}

}  // namespace
}  // namespace grindle
