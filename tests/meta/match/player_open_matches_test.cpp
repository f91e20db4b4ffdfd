/*
 * Checks how matches whose end the player missed are settled later, while he is in the menu. Miss
 * leaves a match undecided, End gives its room a result, and SpendInMenu runs the OpenMatches
 * tasklet, which asks the rooms through the HTTP client below. The tests then compare lives,
 * ladder step and trophies, mostly to see that a match counts once and for the right ladder. The
 * last match is held by ActiveMatch; when another one with a room begins, a kept match moves on to
 * OpenMatches.
 */
#include "meta/match/player_open_matches.h"

#include <gtest/gtest.h>

#include <map>

#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/root/settings.h"
#include "foundation/text/base64.h"
#include "meta/economy/player_monies.h"
#include "meta/match/player_active_match.h"
#include "meta/tournaments/player_knock_out_tournament.h"
#include "meta/tournaments/tournament_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

using Said = std::vector<std::string>;

// Tells how matches have ended, or nothing at all.
struct Rooms : HttpClient {
    std::map<std::string, std::string> results;
    bool isSilent = false;
    int timesAsked = 0;

    // The room is what follows the last slash of the address. A known one gives 200 and its
    // result, another one 404. The exchange is finished before it is returned, so the caller has
    // no wait.
    std::shared_ptr<const HttpExchange> Send(HttpRequest request) override {
        ++timesAsked;
        const auto exchange = std::make_shared<HttpExchange>();
        const auto found = results.find(request.url.substr(request.url.rfind('/') + 1));
        const std::string body =
            found == results.end() ? "{}" : R"({"result": ")" + found->second + "\"}";
        HttpReply reply{.status = found == results.end() ? 404 : 200,
                        .body = {body.begin(), body.end()}};
        // Replaces the whole reply, status included, because silence must not look like a 404,
        // which does say something about the room.
        if (isSilent) reply = {.error = "Nobody answers."};
        exchange->Finish(std::move(reply));
        return exchange;
    }
};

// A player with three lives on a ladder of five steps, and trophies to win and to lose.
struct OpenMatchesTest : testing::Test {
    OpenMatchesTest() {
        GameConfig& content = session.content;
        content.levelRules.emplace_back(
            TesselJson::Deserialize<LevelRuleTemplate>(R"({"id": "rules", "numTeams": 2})"));
        content.levelSettings.emplace_back(TesselJson::Deserialize<LevelSettingsTemplate>(
            R"({"id": "settings", "awardTrophies": true})"));
        content.levels.emplace_back(TesselJson::Deserialize<LevelTemplate>(
            R"({"id": "level", "ruleset_id": "rules", "levelSettings_id": "settings"})"));
        content.multiplayerConfig = TesselJson::Deserialize<MultiplayerConfig>(
            R"({"forceRejoinMatch": true, "forceRejoinTimeFrameMsecs": 600000})");
        auto& ladder = session.Add<KnockoutTournamentTemplate>("cup");
        ladder.startingLives = 3;
        for (int i = 0; i < 2; ++i) ladder.sequence.emplace_back().Make().endsAtPosition = 5;
        // Only the first sequence has a reward, at position 1, so a single win is enough to have
        // something to claim.
        auto& first = ladder.sequence.front()->steps.emplace_back().Make();
        first.position = 1;
        first.rewards.Make();
        session.http.other = &rooms;
        session.Start();
        session.Pass(std::chrono::hours(1));
        session.Profile().Monies.SetTrophies(90);
        EXPECT_TRUE(TryPurchase(session.Profile(), Cup()->EnrollInTournament()));
    }
    // Looked up at each call, since a restart sets the profile up anew and the ladder may be gone,
    // which gives null. Lives and Step need it to be there.
    PlayerKnockOutTournament* Cup() { return session.Find<PlayerKnockOutTournament>("cup"); }
    PlayerActiveMatch& Last() { return session.Profile().ActiveMatch; }
    int Lives() { return Cup()->GetNumberOfLivesInTournament(); }
    int Step() { return Cup()->GetStepInTournament(); }
    int Trophies() { return session.Profile().Monies.Trophies(); }

    void Begin(const std::string& room, const std::string& tournament) {
        menu_ = nullptr;
        WorldSetupTO setup;
        setup.SetLevel(session.Profile().Config().GetLevelById("level"));
        setup.tournament_id = tournament;
        MatchJoinInfoTO wayBack;
        wayBack.roomId = room;
        // An empty room stands for a match without one, such as practice, and so there is no way
        // back to it.
        session.Profile().TellMatchStarted(setup, room.empty() ? nullptr : &wayBack);
    }
    // Plays until the relay falls silent.
    void Miss(const std::string& room, const std::string& tournament = "") {
        Begin(room, tournament);
        Last().KeepMatch("");
    }
    void End(const std::string& room, int own, int other) {
        WorldResultTO result;
        result.scoresByTeam = {own, other};
        WorldResultTeam& team = result.teams.emplace_back().Make();
        team.team = 1;
        team.players.emplace_back(WorldPlayerTO())->varnel = session.Profile().Varnel();
        rooms.results[room] = ToBase64(result.ToBytes());
    }
    // A menu for so many minutes. Returns what he reads.
    Said SpendInMenu(int minutes) {
        // A last match that was not kept counts as left here and costs a ladder life, so tests
        // call KeepMatch first where that is not wanted. Notices from before are thrown away, and
        // the result holds just those of this stay. Stopping the tasklet ends the asking with it.
        session.Tournaments().ForfeitLeftMatches();
        session.ui.OpenMenu();
        session.ui.TakeList();
        menu_ = session.tasklets.StartTasklet(session.Profile().OpenMatches.Settle());
        session.RunFor(minutes * 60);
        session.tasklets.StopTasklet(menu_);
        return session.ui.TakeList();
    }
    // Starts the program anew, and asks at the login as it does.
    void Restart() {
        session.User().Save();
        session.Start();
        // One second is enough because the tests that restart have silent rooms or no match left
        // to ask about.
        const TaskletPtr login = session.tasklets.StartTasklet(Last().OnRejoinFailedTask());
        session.RunFor(1);
        EXPECT_TRUE(login->Finished());
    }

    TournamentSession session;
    Rooms rooms;

  private:
    TaskletPtr menu_;
};

TEST_F(OpenMatchesTest, CountOnceAsTheirRoomsSayWhateverWasPlayedSince) {
    rooms.isSilent = true;
    Miss("lost", "cup");
    Miss("won", "cup");
    // Practice does not push out the kept match, as the next line shows; the arena match after it
    // does.
    Begin("", "");  // practice
    EXPECT_TRUE(Last().IsIn("won") && Last().IsKept());
    Miss("arena");
    EXPECT_EQ(SpendInMenu(12), Said{});
    Restart();
    // Silence decides nothing, even after 24 minutes and a login, though going back is allowed for
    // ten minutes only.
    EXPECT_EQ(SpendInMenu(12), Said{});
    EXPECT_EQ(std::tuple(Lives(), Step(), Trophies()), std::tuple(3, 0, 90)) << "no answer yet";

    rooms.isSilent = false;
    End("lost", 1, 3);
    End("won", 5, 3);
    End("arena", 4, 0);
    const Said said = SpendInMenu(1);
    ASSERT_EQ(said.size(), 3u);
    EXPECT_TRUE(said[0].starts_with("Your previous match ended...\n1 - 3\nTrophies: -")) << said[0];
    EXPECT_EQ(said[1], "Your previous match ended...\n5 - 3\nTrophies: +16");
    // One defeat takes a life, 3 to 2, and one win climbs a step, 0 to 1. The arena match touches
    // neither.
    EXPECT_EQ(std::pair(Lives(), Step()), std::pair(2, 1));
    EXPECT_GT(Trophies(), 100);
    for (const char* room : {"lost", "won", "arena"}) EXPECT_TRUE(Last().IsSettled(room)) << room;

    const int trophies = Trophies();
    Restart();
    EXPECT_EQ(SpendInMenu(12), Said{});
    EXPECT_EQ(std::tuple(Lives(), Step(), Trophies()), std::tuple(2, 1, trophies));
}

TEST_F(OpenMatchesTest, WithoutAResultALadderMatchIsLostAndAnArenasForgottenOnceNobodyMayComeBack) {
    Miss("ladder", "cup");
    Miss("arena");
    EXPECT_EQ(SpendInMenu(9), Said{});
    EXPECT_EQ(Lives(), 3);
    rooms.timesAsked = 0;
    // Nine minutes and three more are past the ten in which he may come back, so the 404 now
    // becomes final. The ladder match costs a life, while the arena match goes without a notice or
    // a change to the 90 trophies.
    EXPECT_EQ(SpendInMenu(3),
              Said{"Nobody can say how your match in cup has ended. It counts as lost."});
    // Two rooms, asked at minutes 0, 1, 2 and 3, make eight at most.
    EXPECT_LE(rooms.timesAsked, 2 * 4) << "once a minute";
    EXPECT_EQ(std::tuple(Lives(), Step(), Trophies()), std::tuple(2, 0, 90));
    EXPECT_FALSE(Last().MatchJoinInfo());
}

// Without services he climbs the ladder alone.
TEST_F(OpenMatchesTest, StayOpenBesideALadderMatchThatIsPlayedAlone) {
    Miss("kept", "cup");
    session.Play("cup", 3, 1);
    End("kept", 1, 3);
    SpendInMenu(1);
    EXPECT_EQ(std::pair(Lives(), Step()), std::pair(2, 1));
}

// Nothing changes under a match; one of the same ladder is under way meanwhile.
TEST_F(OpenMatchesTest, LeaveTheMatchAloneThatHasBegunSince) {
    Miss("earlier", "cup");
    Begin("later", "cup");
    End("earlier", 1, 3);
    // The result is there, but outside the menu it must wait: a life lost now would change the
    // ladder under the match being played.
    session.RunFor(120);
    EXPECT_EQ(Lives(), 3);
    Last().KeepMatch("");
    EXPECT_EQ(SpendInMenu(1).size(), 1u);
    EXPECT_EQ(std::pair(Lives(), Step()), std::pair(2, 0));
    EXPECT_TRUE(Last().IsIn("later"));
    End("later", 3, 1);
    EXPECT_EQ(SpendInMenu(1).size(), 1u);
    EXPECT_EQ(std::pair(Lives(), Step()), std::pair(2, 1));
}

TEST_F(OpenMatchesTest, AreOpenNoMoreForWhomASearchHasLedBack) {
    Miss("first", "cup");
    Miss("second");
    // Entering an open room again takes it off the open matches, or it could count both as left
    // and by its result.
    Begin("first", "cup");
    EXPECT_TRUE(Last().IsIn("first"));
    EXPECT_FALSE(session.Profile().OpenMatches.IsAnyOf("cup"));
    // No time passes here; the life is lost because the match was left, and the win that follows
    // must not change that.
    SpendInMenu(0);
    EXPECT_EQ(Lives(), 2) << "he has left it by himself";
    End("first", 3, 1);
    SpendInMenu(1);
    EXPECT_EQ(std::pair(Lives(), Step()), std::pair(2, 0)) << "it has counted";
}

// He has left a ladder match, and then nobody answered at the login.
TEST_F(OpenMatchesTest, DoNotCountForALadderThatHasCountedThem) {
    Begin("left", "cup");
    SpendInMenu(0);
    EXPECT_EQ(Lives(), 2);
    rooms.isSilent = true;
    Restart();
    EXPECT_TRUE(Last().IsKept());
    // The match that was left, kept since the silent login, now becomes an open one. Its life is
    // already paid, so the defeat below must leave 2 and not 1.
    Begin("next", "cup");
    Last().KeepMatch("");
    rooms.isSilent = false;
    End("left", 1, 3);
    SpendInMenu(1);
    EXPECT_EQ(std::pair(Lives(), Step()), std::pair(2, 0));
}

TEST_F(OpenMatchesTest, CountForNoLadderThatHasBegunSince) {
    Miss("open", "cup");
    Miss("kept", "cup");
    // Starts the ladder over with both matches undecided. Counted for the new one, they would give
    // 2 lives and step 1 in place of 3 and 0.
    ASSERT_TRUE(TryPurchase(session.Profile(), Cup()->PrestigeTournament()));
    End("open", 1, 3);
    End("kept", 3, 1);
    EXPECT_EQ(SpendInMenu(1).size(), 2u) << "they bring trophies all the same";
    EXPECT_EQ(std::pair(Lives(), Step()), std::pair(3, 0));
}

// The services have lost his account, and he goes on with another one.
TEST_F(OpenMatchesTest, OfAnAccountThatIsGoneCostNothing) {
    Miss("open", "cup");
    Miss("kept", "cup");
    session.Profile().OpenMatches.Forget();
    EXPECT_FALSE(Last().MatchJoinInfo());
    Restart();
    // Twelve minutes are enough for an open ladder match to be lost by a 404, so 3 lives show that
    // none was left.
    EXPECT_EQ(SpendInMenu(12), Said{});
    EXPECT_EQ(Lives(), 3);
}

// A step that he has won can still be claimed.
TEST_F(OpenMatchesTest, KeepALadderThatEndsMeanwhile) {
    rooms.isSilent = true;
    Miss("won", "cup");
    SpendInMenu(1);
    // The ladder's time runs out here. It has to outlast that while its match is undecided, first
    // as the kept one and then as an open one, and go once the reward is claimed.
    session.Pass(std::chrono::hours(2));
    ASSERT_TRUE(Cup()) << "its match is kept";
    Miss("arena");
    ASSERT_TRUE(Cup()) << "its match is open";
    rooms.isSilent = false;
    End("won", 3, 1);
    SpendInMenu(1);
    ASSERT_TRUE(Cup());
    EXPECT_EQ(Cup()->GetNextClaimablePosition(), 1);
    EXPECT_TRUE(Cup()->ClaimNextClaimableReward());
    EXPECT_FALSE(Cup());
}

}  // namespace
}  // namespace grindle
