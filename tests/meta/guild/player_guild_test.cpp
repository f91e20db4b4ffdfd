/*
 * Plays the guild service by hand and checks where PlayerGuild believes the player to be. Each
 * request stays open in the recorded network until a test answers or cancels it, and Frame then
 * lets the waiting tasklets go on. After an error, a refusal or a lost answer the game asks for
 * the player's membership, so a test has to answer that second request as well. The guild changes
 * and the callbacks are written into one string, which shows both their order and their number.
 */
#include "meta/guild/player_guild.h"

#include <gtest/gtest.h>

#include "meta/guild/guild_notices.h"
#include "meta/support/test_session.h"
#include "net/backend/support/recorded_network.h"
#include "social/guilds/guild_commands.h"
#include "social/notifications/notification_topic.h"

namespace grindle {
namespace {

struct PlayerGuildTest : testing::Test, Live {
    PlayerGuildTest() {
        services.Register(session.guilds);
        session.Start({.Ticket = "T", .Varnel = "me"});
        Own().GuildChanged.Add(Bind<&PlayerGuildTest::OnChanged>(this));
        guild = std::make_shared<Guild>(Record("g1"));
    }
    static AllianceTO Record(const std::string& id) {
        AllianceTO record;
        record.id = id;
        return record;
    }
    PlayerGuild& Own() { return session.Profile().Guild; }
    void OnChanged(Guild* now) { changes += (now ? now->Id() : "none") + " "; }
    void Frame(double second = 0) {
        session.tasklets.BeginFrame(second, second);
        session.tasklets.Step();
    }
    // Answers where the service has the player; nowhere without an id.
    void AnswerPlace(const std::string& id) {
        GetAllianceMembershipResponse answer;
        // Without an id both the member and the guild stay unset, which is how the service says
        // that the player is in no guild.
        if (!id.empty()) {
            answer.member.Make().data.Make().varnel = "me";
            answer.member->allianceId = id;
            answer.alliance = Record(id);
        }
        network.AnswerCall(answer);
        Frame();
    }
    void LoseAnswer() {
        // Taken as a copy, because the cancellation leads to a further request, which is added to
        // the list this one comes from.
        const NetworkResponseListener lost = network.sent.back().listener;
        lost.onCancelled();
        Frame();
    }
    void Join(JoinAllianceResult result, int error = 0, const std::string& message = "") {
        Own().JoinGuild(guild, [this] { changes += "answered "; });
        EXPECT_TRUE(session.ui.IsCovered());
        JoinAllianceResponse answer;
        answer.result = result;
        network.AnswerCall(answer, error, message);
        Frame();
        // Anything but a clean success makes the game ask for his place, and the screen stays
        // covered until that is answered too.
        if (result != JoinAllianceResult::Joined || error != 0) AnswerPlace("");
        EXPECT_FALSE(session.ui.IsCovered());
    }

    RecordedNetwork network;
    RecordedHandler handler;
    TestSession session;
    // Members are built in the order of their declaration, so the network and the handler have to
    // stand before the services that use them.
    RpcServices services{network, handler, {}};
    GuildPtr guild;
    std::string changes;
};

TEST_F(PlayerGuildTest, WhoIsNotLetInIsToldWhy) {
    const struct {
        JoinAllianceResult result;
        int error;
        const char* message;
        const char* told;
    } kCases[] = {
        {JoinAllianceResult::WaitingApproval, 0, "",
         "You have asked to join. The guild will answer."},
        {JoinAllianceResult::AllianceFull, 0, "", "This guild is full."},
        {JoinAllianceResult::Unknown, 0, "", "This guild does not let you in."},
        {JoinAllianceResult::Joined, 404, "That guild is gone.", "That guild is gone."},
    };
    // The last case has an error together with the result Joined. The error wins, and its message
    // is shown as it came.
    for (const auto& [result, error, message, told] : kCases) {
        Join(result, error, message);
        EXPECT_EQ(session.ui.TakeList(), std::vector<std::string>{told});
    }
    // No guild id stands between the answers, so no refusal has changed the guild for a moment.
    EXPECT_EQ(changes, "answered answered answered answered ");
    EXPECT_EQ(session.Profile().CreateWorldPlayerTO().guildId, "");
}

TEST_F(PlayerGuildTest, WhoCannotLeaveStaysAMember) {
    Join(JoinAllianceResult::Joined);
    EXPECT_EQ(session.Profile().CreateWorldPlayerTO().guildId, "g1");
    EXPECT_TRUE(Own().Membership()->CustomData().isOnline);
    Own().LeaveGuild();
    // Leaving shows at once, before the service has answered.
    EXPECT_TRUE(guild->Members().empty());
    network.AnswerCall(LeaveAllianceResponse(), 500, "Not now.");
    Frame();
    AnswerPlace("g1");
    EXPECT_EQ(session.ui.TakeList(), std::vector<std::string>{"Not now."});
    // The refusal and the confirmed place bring the member back, and the listeners hear nothing of
    // the failed attempt: the string holds one "none", from the second one.
    EXPECT_EQ(guild->Members().size(), 1u);
    Own().LeaveGuild();
    network.AnswerCall(LeaveAllianceResponse());
    Frame();
    EXPECT_EQ(changes, "g1 answered none ");
}

// Old news is told again after a connection was lost, so the service is asked.
TEST_F(PlayerGuildTest, WhoIsSaidToHaveLeftIsAMemberAsLongAsTheServiceSaysSo) {
    Join(JoinAllianceResult::Joined);
    NotificationTopic topic("alliance_g1", 10, DateTime());
    FollowGuild(topic, session.Profile());
    const auto hear = [&](const std::string& id) {
        PlayerLeftAllianceNotification left;
        left.id = id;
        left.player.Make().data.Make().varnel = "me";
        topic.Send(left, true);
    };
    GetAllianceMembershipResponse answer;
    answer.member.Make().data.Make().varnel = "me";
    answer.member->allianceId = "g1";
    // The service confirms the membership first without the guild's record and then with it.
    // Neither answer may remove the player.
    for (const char* id : {"bare", "whole"}) {
        hear(id);
        network.AnswerCall(answer);
        Frame();
        answer.alliance = Record("g1");
    }
    // Compares the pointer, so the member in the list has to be the very object that Membership
    // returns, and there must be no second entry for him.
    EXPECT_EQ(guild->Members(), std::vector{Own().Membership()});
    hear("true");
    // An answer without a member confirms the notice, and now he is told.
    network.AnswerCall(GetAllianceMembershipResponse());
    Frame();
    EXPECT_EQ(changes, "g1 answered none ");
    EXPECT_EQ(session.ui.TakeList(), std::vector<std::string>{"You are no longer in ."});
}

// The player may go on, but not ask for something else meanwhile. What comes late counts.
TEST_F(PlayerGuildTest, ASilentServiceLetsGoOfTheScreen) {
    Own().JoinGuild(guild, nullptr);
    // By the fifth second the wait is given up: the screen is free and one message is shown, while
    // the request itself stays open.
    for (const double second : {0, 1, 5}) Frame(second);
    EXPECT_FALSE(session.ui.IsCovered());
    EXPECT_EQ(session.ui.TakeList().size(), 1u);
    // Refused with a message, since the first request may still succeed.
    Own().JoinGuild(guild, nullptr);
    EXPECT_EQ(session.ui.TakeList().size(), 1u);
    JoinAllianceResponse answer;
    answer.result = JoinAllianceResult::Joined;
    network.AnswerCall(answer);
    Frame();
    // The late answer makes him a member as if it had come in time.
    EXPECT_EQ(changes, "g1 ");
}

// The service may have done what it was asked for, and only its answer is lost.
TEST_F(PlayerGuildTest, WhoGetsNoAnswerIsWhereTheServiceHasHim) {
    Own().JoinGuild(guild, nullptr);
    LoseAnswer();
    // The place alone decides. Being in the guild means that joining worked, and being nowhere
    // means the same for leaving, so no error is shown.
    AnswerPlace("g1");
    Own().LeaveGuild();
    LoseAnswer();
    AnswerPlace("");
    Own().CreateGuild("Foxes", nullptr);
    LoseAnswer();
    AnswerPlace("g2");
    EXPECT_EQ(changes, "g1 none g2 ");
    EXPECT_TRUE(session.ui.TakeList().empty());

    // The service says where the player is only long after he was told that it has failed.
    Own().LeaveGuild();
    LoseAnswer();
    // The first lost answer is the one to leaving, the second the one to the question of where he
    // is. Then the game stops waiting and tells him.
    LoseAnswer();
    EXPECT_FALSE(session.ui.IsCovered());
    EXPECT_EQ(session.ui.TakeList().size(), 1u);
    // After a pause the game asks again by itself, and this answer settles that he has left.
    Frame(3);
    AnswerPlace("");
    EXPECT_EQ(changes, "g1 none g2 none ");
}

TEST_F(PlayerGuildTest, AFounderHearsWhenTheNameIsTaken) {
    std::string told;
    const auto create = [&](int error) {
        Own().CreateGuild("Foxes", [&](const std::string& problem) { told += problem + "|"; });
        CreateAllianceResponse answer;
        answer.alliance = Record("g2");
        network.AnswerCall(answer, error, error ? "This name is taken." : "");
        Frame();
        if (error) AnswerPlace("");
    };
    create(409);
    create(0);
    // The callback runs once per attempt, with the problem or with an empty text when the guild
    // was founded.
    EXPECT_EQ(told, "This name is taken.||");
    EXPECT_EQ(changes, "g2 ");
    // He is in a guild by now, and founding another one is refused before a request is made for
    // it.
    EXPECT_THROW(Own().CreateGuild("Bears", nullptr), Error);
}

}  // namespace
}  // namespace grindle
