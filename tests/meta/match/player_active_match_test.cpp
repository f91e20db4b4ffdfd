/*
 * Checks what becomes of a match that the player has dropped out of: whether he may go back, and
 * what it costs or brings him once it is settled. The fixture saves a profile in the middle of a
 * match in room/7 and starts again from that save. Settle then plays the login, stepping
 * OnRejoinFailedTask against a fake HTTP service. A test that changes the content calls Restart
 * before it goes on, so that the session starts with the change.
 */
#include "meta/match/player_active_match.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/root/settings.h"

#include <gtest/gtest.h>

#include "config/meta/arenas.h"
#include "foundation/routines/tasklets.h"
#include "foundation/text/base64.h"
#include "meta/economy/player_monies.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

struct ActiveMatchTest : testing::Test, Live {
    ActiveMatchTest() {
        GameConfig& content = session.content;
        content.levelRules.emplace_back(
            TesselJson::Deserialize<LevelRuleTemplate>(R"({"id": "rules", "numTeams": 2})"));
        content.levelSettings.emplace_back(TesselJson::Deserialize<LevelSettingsTemplate>(
            R"({"id": "settings", "awardTrophies": true})"));
        content.levels.emplace_back(TesselJson::Deserialize<LevelTemplate>(
            R"({"id": "level", "ruleset_id": "rules", "levelSettings_id": "settings"})"));
        // Going back is allowed for 600000 ms, which is ten minutes. The penalty from 20 to 21
        // comes out as 20 in these tests, so 90 trophies become 70.
        content.multiplayerConfig = TesselJson::Deserialize<MultiplayerConfig>(
            R"({"forceRejoinMatch": true, "forceRejoinTimeFrameMsecs": 600000,
                "loseMatchOnRejoinFail": true, "forfeitTrophiesPenaltyMin": 20,
                "forfeitTrophiesPenaltyMax": 21})");
        session.rejoin.Add(Bind<&ActiveMatchTest::OnRejoin>(this));
        session.Start();
        session.Profile().Monies.SetTrophies(90);
        WorldSetupTO setup;
        setup.SetLevel(session.Profile().Config().GetLevelById("level"));
        MatchJoinInfoTO wayBack;
        wayBack.roomId = "room/7";
        wayBack.authPayload = Bytes{1, 2};
        session.Profile().TellMatchStarted(setup, &wayBack);
        // Restart reads the profile from the save, so the trophies and the match must be set
        // before this.
        session.User().Save();
        Restart();
    }
    // Starts a new session, as after a crash.
    void Restart() {
        session.Start();
        session.log.Take();
    }
    void OnRejoin() { ++timesRejoined; }
    PlayerActiveMatch& Match() { return session.Profile().ActiveMatch; }
    int Trophies() { return session.Profile().Monies.Trophies(); }
    std::vector<std::string> OpenMenu() {
        session.ui.OpenMenu();
        return session.ui.TakeList();
    }
    // Answers as the service does at the login.
    void Settle(const std::string& answer, int status) {
        session.http.answer = answer;
        session.http.status = status;
        Tasklets tasklets;
        const TaskletPtr task = tasklets.StartTasklet(Match().OnRejoinFailedTask());
        for (int seconds = 0; seconds < 10; ++seconds) {
            tasklets.BeginFrame(seconds, seconds);
            tasklets.Step();
            // The swap follows the step of second 2, so the task can see the new answer from
            // second 3 on. The exchange empties later, so a second Settle does not repeat it.
            if (seconds == 2 && !later.empty()) {
                session.http.answer = std::exchange(later, "");
                session.http.status = 200;
            }
        }
        EXPECT_TRUE(task->Finished());
    }
    std::string later;  // what it answers two seconds after that
    // The named player is alone in team 1, whose score comes first: 5 to 3 is a win for him, 1 to
    // 3 a defeat. With another varnel the player is not in the result at all.
    std::string ResultFor(const std::string& varnel, int score = 5) {
        WorldResultTO result;
        result.scoresByTeam = {score, 3};
        WorldResultTeam team;
        team.team = 1;
        team.players.emplace_back(WorldPlayerTO())->varnel = varnel;
        result.teams.emplace_back(std::move(team));
        return R"({"roomId": "room/7", "result": ")" + ToBase64(result.ToBytes()) + "\"}";
    }

    TestSession session;
    int timesRejoined = 0;
};

using Said = std::vector<std::string>;

TEST_F(ActiveMatchTest, IsGoneBackToWhileThatIsAllowed) {
    // Exactly ten minutes after the start the way back is still open; one more millisecond closes
    // it. The join info stays even then, as the match has yet to be settled.
    session.Pass(std::chrono::minutes(10));
    EXPECT_TRUE(Match().TryRejoin());
    EXPECT_EQ(timesRejoined, 1);
    EXPECT_EQ(Match().MatchJoinInfo()->authPayload, (Bytes{1, 2}));
    session.Pass(std::chrono::milliseconds(1));
    EXPECT_FALSE(Match().TryRejoin());
    EXPECT_TRUE(Match().MatchJoinInfo());
}

TEST_F(ActiveMatchTest, EndsAsTheRoomSaysOrElseAsADefeat) {
    const std::string own = session.Profile().Varnel();
    struct Case {
        const char* name;
        std::string answer;
        int status;
        int trophies;
        Said said;
    };
    const Said penalty{"Your previous match ended...", "90 to 70 trophies"};
    const Case cases[] = {
        {"won",
         ResultFor(own),
         200,
         106,
         {"Your previous match ended...\n5 - 3", "90 to 106 trophies"}},
        {"unknown room", "{}", 404, 70, penalty},
        {"no result", R"({"roomId": "room/7"})", 200, 70, penalty},
        {"broken result", R"({"result": "AAAA"})", 200, 70, penalty},
        {"left before the end", ResultFor("somebody else"), 200, 70, penalty},
    };
    // Settling removes the match and changes the trophies, so this state is put back before each
    // case, or the second would have nothing to settle.
    const PlayerProfileTO before = session.Profile().PopulateToTO();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        session.Profile().PopulateFromTO(before);
        Settle(c.answer, c.status);
        EXPECT_EQ(Trophies(), c.trophies);
        EXPECT_EQ(OpenMenu(), c.said);
        EXPECT_FALSE(Match().MatchJoinInfo());
        EXPECT_TRUE(Match().IsSettled("room/7"));
    }
    EXPECT_EQ(session.http.asked.front(), "https://game/room/room%2F7");
    Restart();
    EXPECT_TRUE(Match().IsSettled("room/7")) << "it would cost a second time";
    EXPECT_EQ(Trophies(), 70);
}

// The others are still sending it, with all that was played.
TEST_F(ActiveMatchTest, EndsAsTheResultSaysThatComesAMomentLater) {
    // The first 404 must not be final. If it were, he would have 70 trophies and not 106.
    later = ResultFor(session.Profile().Varnel());
    Settle("{}", 404);
    EXPECT_EQ(Trophies(), 106);
}

// An answer that never comes is not a no.
TEST_F(ActiveMatchTest, IsKeptUntilSomebodyKnowsHowItEnded) {
    // No reply, a page that is not JSON and a server error say nothing about the match, so it is
    // kept at no cost and the next login asks again.
    const std::pair<const char*, int> troubles[] = {{"", 0}, {"<html>", 200}, {"busy", 500}};
    for (const auto& [answer, status] : troubles) {
        Settle(answer, status);
        EXPECT_TRUE(Match().IsKept()) << answer;
        EXPECT_EQ(OpenMenu(), Said{"Nobody could say yet how your last match has ended."});
        Restart();
        EXPECT_EQ(Trophies(), 90) << answer;
    }
    Settle(ResultFor(session.Profile().Varnel()), 200);
    EXPECT_EQ(Trophies(), 106);
    EXPECT_FALSE(Match().IsKept());
}

TEST_F(ActiveMatchTest, ADefeatCostsAndShowsWhatTheDivisionSays) {
    for (auto& division : session.content.trophyDivisions) {
        division->losersTrophyMultiplier = 0.5f;
    }
    Restart();
    EXPECT_EQ(Match().MostTrophiesForLeaving(), 10) << "what he is told before";
    // The division halves the penalty, 20 to 10. A kept match is not one that he can still leave,
    // so the warning falls to 0, yet settling it below costs the 10.
    Match().KeepMatch("");
    EXPECT_EQ(Match().MostTrophiesForLeaving(), 0) << "he leaves his practice";
    Settle("{}", 404);
    EXPECT_EQ(OpenMenu(), (Said{"Your previous match ended...", "90 to 80 trophies"}));
}

TEST_F(ActiveMatchTest, ADefeatShowsNoMoreTrophiesThanThereWere) {
    session.content.matchmakingConfig->minSkillRating = -1000;
    session.Profile().Monies.SetTrophies(2);
    // Without this the Restart would bring back the fixture's 90 trophies.
    session.User().Save();
    Restart();
    Settle(ResultFor(session.Profile().Varnel(), 1), 200);
    EXPECT_EQ(OpenMenu(), (Said{"Your previous match ended...\n1 - 3", "2 to 0 trophies"}));
}

// Newer data came out while the player was away from a match that goes on.
TEST_F(ActiveMatchTest, ReadsWhyThereIsNoWayBack) {
    session.content.version = "newer";
    Restart();
    EXPECT_FALSE(Match().TryRejoin());
    Settle("{}", 404);
    EXPECT_EQ(OpenMenu(), (Said{"The game has newer data now.", "90 to 70 trophies"}));
}

// The match has not counted, so nothing keeps the player out.
TEST_F(ActiveMatchTest, LeftForAnotherOneMayBeEnteredAgain) {
    WorldSetupTO yard;
    session.Profile().TellMatchStarted(yard, nullptr);
    EXPECT_FALSE(Match().MatchJoinInfo());
    EXPECT_FALSE(Match().IsSettled("room/7"));
}

TEST_F(ActiveMatchTest, SettledIsRememberedForAsLongAsOneMayComeBack) {
    Settle("{}", 404);
    // Room/7 is settled at minute 0 and room/8 at minute 4. At minute 11 the first is past its ten
    // minutes and the second is only 7 minutes old, so each needs a time of its own.
    session.Pass(std::chrono::minutes(4));
    MatchJoinInfoTO another;
    another.roomId = "room/8";
    WorldSetupTO setup;
    setup.SetLevel(session.Profile().Config().GetLevelById("level"));
    session.Profile().TellMatchStarted(setup, &another);
    Settle("{}", 404);
    EXPECT_TRUE(Match().IsSettled("room/7") && Match().IsSettled("room/8"));
    session.Pass(std::chrono::minutes(7));
    EXPECT_FALSE(Match().IsSettled("room/7"));
    EXPECT_TRUE(Match().IsSettled("room/8"));
}

// Older programs have saved the last settled room alone.
TEST_F(ActiveMatchTest, SettledByAnOlderProgramIsSettled) {
    // This field names a room without a time. It must keep him out of room/7 at first, and still
    // be forgotten after 11 minutes.
    session.Profile().Record().activeMatch->settledRoomId = "room/7";
    session.User().Save();
    Restart();
    EXPECT_FALSE(Match().TryRejoin());
    session.Pass(std::chrono::minutes(11));
    EXPECT_FALSE(Match().IsSettled("room/7"));
}

// The room is not led back to, but a search may still find it.
TEST_F(ActiveMatchTest, SettledIsRememberedAlsoWhereThereIsNoWayBack) {
    // A default config drops the fixture's ten minutes, so remembering a room must not depend on
    // them.
    session.content.multiplayerConfig = MultiplayerConfig();
    Restart();
    Settle("{}", 404);
    session.Pass(std::chrono::minutes(4));
    EXPECT_TRUE(Match().IsSettled("room/7"));
}

TEST_F(ActiveMatchTest, OfALevelThatIsGoneIsForgottenWithoutAPenalty) {
    // The saved match now names a level that cannot be found, so it is dropped without penalty or
    // notice, even after a 404.
    session.content.levels.clear();
    Restart();
    EXPECT_FALSE(Match().TryRejoin());
    Settle("{}", 404);
    EXPECT_EQ(Trophies(), 90);
    EXPECT_EQ(OpenMenu(), Said{});
    EXPECT_FALSE(Match().MatchJoinInfo());
}

}  // namespace
}  // namespace grindle
