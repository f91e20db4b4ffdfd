/*
 * Checks how a player gets into a room over HTTP, with a map from URL to reply in place of the
 * servers. The region is fetched first, then a quick match or a friend's room is asked for, and
 * the reply becomes a room with a frame sync. The tests change replies, let time pass with
 * app.Frame or app.Frames, and compare the result and often the last request. Each test builds its
 * own matchmaking, so config and replies that count from the start have to be set before that.
 */
#include "net/match/matchmaking/vexa_sync_multiplayer_match_making.h"
#include "config/root/settings.h"

#include <gtest/gtest.h>

#include <map>

#include "foundation/text/base64.h"
#include "net/match/contract/network_setup.h"
#include "net/match/services/encoded_records.h"
#include "net/match/services/services.h"
#include "net/match/support/recorded_reader.h"
#include "net/match/support/test_match_app.h"
#include "net/match/support/test_player.h"

namespace grindle {
namespace {

class HttpMatchmakingTest : public testing::Test {
  protected:
    HttpMatchmakingTest() {
        WorldSetupTO made = TestMatchApp::Setup();
        made.SetRoot(app.root);
        made.seed = 7;
        made.arena_id = TestMatchApp::kArena;
        setup = std::make_shared<WorldSetupTO>(made);
        QuickMatchResponse match;
        match.udpServer = "10.0.0.1:9000";
        match.authPayload = "qrs=";
        match.roomId = "room";
        // The reply carries the same level as setup, so as long as a test leaves it alone it fits
        // a search made with setup.
        match.levelSetup = ToBase64(made);
        answers["https://rooms/where-am-i"] = {.status = 200, .body = Bytes("eu-north-1\n")};
        answers["https://matches/quick"] = {.status = 200,
                                            .body = Bytes(TesselJson::Serialize(&match))};
        // This is a copy, so a test can spoil one of the two replies and leave the other whole.
        answers["https://matches/join"] = answers["https://matches/quick"];
        app.http.answer = [this](const HttpRequest& request) {
            const auto found = answers.find(request.url);
            // An address without a reply fails with an error text, as a broken connection would,
            // and not with an HTTP status.
            return found == answers.end() ? HttpReply{.error = "No network."} : found->second;
        };
    }
    static std::vector<uint8_t> Bytes(std::string_view text) { return {text.begin(), text.end()}; }

    // Suits only requests that end within five frames. Those that pause before another attempt are
    // given longer frames by their tests.
    RoomResult Finish(const std::shared_ptr<const MultiplayerRoomResult>& request) {
        app.Frames(5);
        EXPECT_TRUE(request->completed);
        return request->result;
    }
    // Reads the newest request, so it has to be called before anything else is sent. If that
    // request has no body, value() throws.
    template <class Request>
    Box<Request> LastRequest() {
        const auto& body = app.http.requests.back().body.value();
        return TesselJson::Deserialize<Request>(
            {reinterpret_cast<const char*>(body.data()), body.size()});
    }

    TestMatchApp app;
    TestPlayer player;
    std::map<std::string, HttpReply> answers;
    SetupPtr setup;
};

TEST_F(HttpMatchmakingTest, FindsAQuickMatch) {
    app.config.multiplayerConfig.Make().vexaSyncShardFormat =
        "v[cmsVersion]-[arena]-[tournament]-[mmr]-[protocol]-[unknown]";
    app.config.matchmakingConfig.Make().findMatchEloLowerMinus = -150;
    app.config.matchmakingConfig->findMatchEloUpperAdd = 150;
    player.division.eloUpperAddOverride = 300;
    VexaSyncMultiplayerMatchMaking matchmaking(app, player);
    app.Frame();
    // The reply ends in a newline, which must not get into the region that later requests carry.
    EXPECT_EQ(matchmaking.RegionString(), "eu-north-1");

    EXPECT_EQ(Finish(matchmaking.CreateRoom({.setup = setup})), RoomResult::Success);
    const auto request = LastRequest<QuickMatchRequest>();
    // The empty tournament leaves two dashes in a row, and a placeholder that is not known stays
    // as its bare word.
    EXPECT_EQ(request->shard, "v7-arena1--1000-VexaSyncUdp-unknown");
    // With a rating of 1000 the bounds are 1000 - 150 = 850 and 1000 + 300 = 1300. The override of
    // the division replaces the 150 from the config and is not added to it.
    EXPECT_EQ(request->mmrLowerBound, 850);
    EXPECT_EQ(request->mmrUpperBound, 1300);
    EXPECT_EQ(request->region, "eu-north-1");
    EXPECT_EQ(request->postMatchDuration, 1);
    EXPECT_EQ(request->lastPayload, "");
    EXPECT_EQ(ReadNetworkSetup(request->levelSetup, app)->seed, 7);

    ASSERT_TRUE(matchmaking.CurrentRoom());
    EXPECT_EQ(matchmaking.CurrentRoom()->id, "room");
    const MatchJoinInfoTO* joinInfo = matchmaking.FrameSync()->JoinInfo();
    EXPECT_EQ(joinInfo->udpHostAndPort, "10.0.0.1:9000");
    EXPECT_EQ(ToBase64(joinInfo->authPayload.value()), "qrs=");

    // The next room stands for another match with the same players.
    const RoomPtr next = matchmaking.FrameSync()->GetNextRoom();
    EXPECT_EQ(next, matchmaking.NextRoomToken());
    // The token is not joined by its id. The call sends another quick match request, this time
    // with the payload of the match before, where the first request had an empty one.
    EXPECT_EQ(Finish(matchmaking.JoinRoom({.setup = next->setup, .roomToJoin = next})),
              RoomResult::Success);
    EXPECT_EQ(LastRequest<QuickMatchRequest>()->lastPayload, "qrs=");

    // The others wait there, so one lost answer does not part them.
    const HttpReply found = answers["https://matches/quick"];
    const std::string trouble = R"({"message": "Internal error"})";
    const HttpReply troubles[] = {{.status = 500},
                                  {.status = 500, .body = {trouble.begin(), trouble.end()}},
                                  {.error = "Hung up."}};
    for (const HttpReply& lost : troubles) {
        // Each trouble is met twice, once with the reply mended in time and once without. Both
        // times the request must still be open after the first five frames, and be settled after 5
        // * 500 = 2500 ms more, by a new attempt that succeeds or by giving up.
        for (const bool isWellAgain : {true, false}) {
            answers["https://matches/quick"] = lost;
            const auto again = matchmaking.JoinRoom({.setup = setup, .roomToJoin = next});
            app.Frames(5);
            EXPECT_FALSE(again->completed);
            if (isWellAgain) answers["https://matches/quick"] = found;
            app.Frames(5, 500);
            EXPECT_EQ(again->result,
                      isWellAgain ? RoomResult::Success : RoomResult::FailedDueToConnection);
        }
    }
}

// The first player in a room has written what is played there, and need never come. Whoever is
// turned away finds the others who were.
TEST_F(HttpMatchmakingTest, ASearchGoesOnBesideARoomThatDoesNotFit) {
    app.config.multiplayerConfig.Make().vexaSyncShardFormat = "[arena]-[tournament]";
    VexaSyncMultiplayerMatchMaking matchmaking(app, player);
    app.Frame();
    // Changes only the body, so the status stays 200 as the constructor set it.
    const auto answerWith = [&](const std::string& room, const std::string& levelSetup) {
        QuickMatchResponse match;
        match.roomId = room;
        match.levelSetup = levelSetup;
        answers["https://matches/quick"].body = Bytes(TesselJson::Serialize(&match));
    };
    // Works on a copy, so what it returns differs from setup in one field and the cases do not
    // disturb each other.
    const auto changed = [&](const auto& change) {
        WorldSetupTO other = *setup;
        change(other);
        return ToBase64(other);
    };
    // The last two cases answer with a level that fits, so for these two rooms the id alone has to
    // turn the player away.
    player.settledRoom = "left";
    matchmaking.RefuseRoom("full");
    const struct {
        const char* name;
        const char* room;
        std::string levelSetup;
        bool fits;
    } cases[] = {
        {"another seed", "a", changed([](auto& other) { other.seed = 8; }), true},
        {"another arena", "b", changed([](auto& other) { other.arena_id = "arena2"; }), false},
        {"a tournament", "c", changed([](auto& other) { other.tournament_id = "paid"; }), false},
        {"a level of no arena", "d",
         changed([](auto& other) { other.level_id = TestMatchApp::kLesson; }), false},
        {"a level that nobody has", "e", changed([](auto& other) { other.level_id = "?"; }), false},
        {"nonsense", "f", "AAAA", false},
        {"older rules", "g", changed([](auto& other) { other.engineVersion = "0.1"; }), false},
        {"newer data", "h", changed([](auto& other) { other.cmsVersion = "56"; }), false},
        {"has counted without him", "left", ToBase64(*setup), false},
        {"has had no place for him", "full", ToBase64(*setup), false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        answerWith(c.room, c.levelSetup);
        const auto search = matchmaking.JoinRoom({.setup = setup});
        app.Frames(5);
        // A room that fits ends the search at once. With any other the search stays open, and it
        // must then take the next good room within 12 * 100 = 1200 ms.
        EXPECT_EQ(search->completed, c.fits);
        if (c.fits) continue;
        answerWith("beside", ToBase64(*setup));
        app.Frames(12, 100);
        EXPECT_EQ(search->result, RoomResult::Success);
        // The new attempt uses the usual shard, here arena1- with an empty tournament, and adds a
        // dash and the id of the room that was turned down. After room b that makes arena1--b.
        EXPECT_EQ(LastRequest<QuickMatchRequest>()->shard, std::string("arena1--") + c.room);
    }
}

// A stranger who has prepared all other lobbies does not know the last one.
TEST_F(HttpMatchmakingTest, ASearchThatFindsNothingElseEnds) {
    VexaSyncMultiplayerMatchMaking matchmaking(app, player);
    app.Frame();
    WorldSetupTO other = *setup;
    // The lesson belongs to no arena, so the room in this reply never fits, however often it is
    // offered.
    other.level_id = TestMatchApp::kLesson;
    auto match =
        TesselJson::Deserialize<QuickMatchResponse>(answers["https://matches/quick"].Text());
    match->levelSetup = ToBase64(other);
    answers["https://matches/quick"].body = Bytes(TesselJson::Serialize(match.Get()));
    const auto search = matchmaking.JoinRoom({.setup = setup});
    // After 140 * 100 = 14000 ms the search still runs, under a shard that ends in the id of the
    // refused room. Within 2000 ms more it gives up, and its last request no longer ends in that
    // id.
    app.Frames(140, 100);
    EXPECT_FALSE(search->completed);
    EXPECT_TRUE(LastRequest<QuickMatchRequest>()->shard.ends_with("-room"));
    app.Frames(20, 100);
    EXPECT_EQ(search->result, RoomResult::NoneFits);
    EXPECT_FALSE(LastRequest<QuickMatchRequest>()->shard.ends_with("-room"));
    const size_t asked = app.http.requests.size();

    const auto another = matchmaking.JoinRoom({.setup = setup});
    // Disconnect has to complete the request itself, before another frame passes. The one request
    // on top of the count belongs to this search, and ten more seconds must not add a second.
    matchmaking.Disconnect();
    EXPECT_TRUE(another->completed);
    app.Frames(100, 100);
    EXPECT_EQ(app.http.requests.size(), asked + 1) << "nobody asks for one who has given up";
}

// The player takes what his friend plays, but both must see the same match.
TEST_F(HttpMatchmakingTest, AFriendIsJoinedWhereBothHaveTheSameVersion) {
    VexaSyncMultiplayerMatchMaking matchmaking(app, player);
    const auto room = std::make_shared<MultiplayerRoom>(MultiplayerRoom{.id = "room"});
    // Each call starts from setup again, so a version changed for one check does not linger in the
    // next.
    const auto join = [&](const auto& change) {
        WorldSetupTO other = *setup;
        change(other);
        auto match =
            TesselJson::Deserialize<QuickMatchResponse>(answers["https://matches/join"].Text());
        match->levelSetup = ToBase64(other);
        answers["https://matches/join"].body = Bytes(TesselJson::Serialize(match.Get()));
        return Finish(matchmaking.JoinRoom({.setup = setup, .roomToJoin = room}));
    };
    EXPECT_EQ(join([](auto& other) { other.cmsVersion = "56"; }), RoomResult::OtherVersion);
    // An empty engine version counts as a different one.
    EXPECT_EQ(join([](auto& other) { other.engineVersion.clear(); }), RoomResult::OtherVersion);
    // A refusal keeps a room out of searches only. The friend's room is entered all the same, and
    // its lesson is taken although the player's own setup names another level.
    matchmaking.RefuseRoom("room");
    EXPECT_EQ(join([](auto& other) { other.level_id = TestMatchApp::kLesson; }),
              RoomResult::Success);
    EXPECT_EQ(matchmaking.CurrentRoom()->setup->level_id, TestMatchApp::kLesson);
    // Unlike a refusal, this also bars the way to a friend's room, even when the level fits in
    // every respect.
    player.settledRoom = "room";
    EXPECT_EQ(join([](auto&) {}), RoomResult::LastMatchGoesOn);
}

TEST_F(HttpMatchmakingTest, EveryRequestIsAnswered) {
    VexaSyncMultiplayerMatchMaking matchmaking(app, player);
    const auto room = std::make_shared<MultiplayerRoom>(MultiplayerRoom{.id = "of a friend"});
    // No setup is passed, so what will be played can come only from the reply.
    const auto join = [&](HttpReply reply) {
        answers["https://matches/join"] = std::move(reply);
        return Finish(matchmaking.JoinRoom({.roomToJoin = room}));
    };
    EXPECT_EQ(join(answers["https://matches/quick"]), RoomResult::Success);
    EXPECT_EQ(LastRequest<JoinMatchRequest>()->roomId, "of a friend");
    // A 500 with a code in its body is an answer about the room. Without a body it is treated like
    // a lost connection.
    EXPECT_EQ(join({.status = 500, .body = Bytes(R"({"code": 2001, "message": "gone"})")}),
              RoomResult::Unavailable);
    EXPECT_EQ(join({.status = 500}), RoomResult::FailedDueToConnection);
    EXPECT_EQ(join({.error = "No network."}), RoomResult::FailedDueToConnection);
    // Status 200 alone is not enough. An empty body, text that is not JSON, null and an object
    // without fields must each end the request with an error and not leave it open.
    EXPECT_EQ(join({.status = 200}), RoomResult::ServerError);
    EXPECT_EQ(join({.status = 200, .body = Bytes("busy")}), RoomResult::ServerError);
    EXPECT_EQ(join({.status = 200, .body = Bytes("null")}), RoomResult::ServerError);
    EXPECT_EQ(join({.status = 200, .body = Bytes("{}")}), RoomResult::ServerError);
}

TEST_F(HttpMatchmakingTest, WithoutARegionThereIsNoMatch) {
    answers["https://rooms/where-am-i"] = {.status = 503};
    VexaSyncMultiplayerMatchMaking matchmaking(app, player);
    EXPECT_EQ(Finish(matchmaking.CreateRoom({.setup = setup})), RoomResult::ServerError);
    // With the entry gone the same call now fails for another reason, which shows that the region
    // is asked for again after a failure.
    answers.erase("https://rooms/where-am-i");
    EXPECT_EQ(Finish(matchmaking.CreateRoom({.setup = setup})), RoomResult::FailedDueToConnection);
    // No match may be asked for while the region is unknown.
    for (const HttpRequest& request : app.http.requests) {
        EXPECT_EQ(request.url, "https://rooms/where-am-i");
    }
}

TEST_F(HttpMatchmakingTest, ListsRoomsAtMostOnceASecond) {
    VexaSyncMultiplayerMatchMaking matchmaking(app, player);
    GetRoomsResponseItem item;
    item.roomId = "b";
    item.levelSetup = ToBase64(*setup);
    item.players = {"one", "two"};
    // Written out before the item is renamed, and placed first in the reply, yet the list has to
    // begin with room a.
    const std::string second = TesselJson::Serialize(&item);
    item.roomId = "a";
    answers["https://rooms/active-rooms"] = {
        .status = 200, .body = Bytes("[" + second + "," + TesselJson::Serialize(&item) + "]")};
    const size_t before = app.http.requests.size();
    // The call returns at once with what it has and sends its request on the side. The next call
    // comes within the same second and sends none, hence before + 1.
    EXPECT_EQ(matchmaking.GetRooms()->answer, RoomsAnswer::Awaited);
    app.Frame();
    const auto list = matchmaking.GetRooms();
    EXPECT_EQ(list->answer, RoomsAnswer::Here);
    EXPECT_EQ(app.http.requests.size(), before + 1);
    ASSERT_EQ(list->rooms.size(), 2U);
    EXPECT_EQ(list->rooms[0]->id, "a");
    EXPECT_EQ(list->rooms[1]->playerCount, 2);

    const auto roomsAfter = [&](const std::string& answer) {
        answers["https://rooms/active-rooms"].body = Bytes(answer);
        // 1001 ms are just over the limit of a second. The first GetRooms then sends a request,
        // the frame brings the reply, and the second GetRooms reads it.
        app.Frame(1001);
        matchmaking.GetRooms();
        app.Frame();
        return matchmaking.GetRooms()->rooms.size();
    };
    EXPECT_EQ(roomsAfter("busy"), 2U) << "the old ones";
    // The old rooms stay on show, but the list says that its latest answer is missing.
    EXPECT_EQ(matchmaking.GetRooms()->answer, RoomsAnswer::Missing);
    EXPECT_EQ(roomsAfter("[{\"levelSetup\": \"?\"}, " + second + "]"), 1U) << "the good one";
}

TEST_F(HttpMatchmakingTest, OneMatchAtATime) {
    VexaSyncMultiplayerMatchMaking matchmaking(app, player);
    const auto request = matchmaking.CreateRoom({.setup = setup, .offlineMode = true});
    IInputSyncWriter* offline = matchmaking.FrameSync();
    ASSERT_TRUE(offline && offline->OfflineMode());  // at once
    EXPECT_FALSE(request->completed);
    EXPECT_EQ(Finish(request), RoomResult::Success);
    RecordedReader reader;
    offline->StartFrameSync(reader, 67, 0);
    EXPECT_TRUE(offline->Connected());

    const auto watch =
        matchmaking.JoinRoom({.roomToJoin = std::make_shared<MultiplayerRoom>(), .spectate = true});
    // The old writer is cut off yet still called here, so it has to outlive its replacement for a
    // while.
    EXPECT_FALSE(offline->Connected());
    EXPECT_NE(matchmaking.FrameSync(), offline);

    // No frame passes here: the join info alone is enough to get a frame sync.
    EXPECT_TRUE(matchmaking.ForceRejoinRoom(MatchJoinInfoTO()));
    EXPECT_TRUE(matchmaking.FrameSync()->JoinInfo());
    matchmaking.CreateRoom({.setup = setup, .offlineMode = true});
    EXPECT_TRUE(watch->completed);  // replaced, but nobody waits for ever
    matchmaking.Disconnect();
    EXPECT_EQ(matchmaking.FrameSync(), nullptr);

    // A new search while the relay of the last one has not answered yet.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Finish(matchmaking.CreateRoom({.setup = setup})), RoomResult::Success);
        // In the second pass the search replaces a frame sync whose InitSync is still waiting, and
        // must succeed nevertheless.
        matchmaking.FrameSync()->InitSync([](auto&&...) {});
    }
}

}  // namespace
}  // namespace grindle
