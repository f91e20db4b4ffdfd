/*
 * Runs the Photon matchmaking against a service held in memory, and against the offline client
 * that needs none. JoinRoom and CreateRoom return a request that is usually settled while
 * app.Frames lets time pass, and a successful one leaves a frame sync to be initialised, started,
 * paused and stopped. The service shares the clock of the app, so both see the same time. What the
 * frame sync delivers is collected as text by a RecordedReader and compared.
 */
#include <gtest/gtest.h>

#include "config/gameplay/gameplay_settings.h"
#include "config/root/settings.h"
#include "foundation/core/errors.h"
#include "net/match/photon/offline_photon_client.h"
#include "net/match/photon/photon_multiplayer_matchmaking.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/support/recorded_reader.h"
#include "net/match/support/test_match_app.h"
#include "net/match/support/test_photon_service.h"
#include "net/match/support/test_player.h"

namespace grindle {
namespace {

using Request = std::shared_ptr<const MultiplayerRoomResult>;

// One player with a connection of his own to the shared service. The order of the members matters:
// matchmaking is built last because it is given the player and the photon client above it.
struct Device {
    Device(TestMatchApp& app, TestPhotonService& service, int id)
        : photon(service, id), matchmaking(app, player, photon, {}) {}

    TestPlayer player;
    TestPhotonClient photon;
    PhotonMultiplayerMatchmaking matchmaking;
};

class PhotonMatchmakingTest : public testing::Test {
  protected:
    PhotonMatchmakingTest() {
        app.http.answer = [](const HttpRequest&) {
            // Whatever address is asked, the answer is xy, which the first test maps to a Photon
            // region.
            return HttpReply{.status = 200, .body = {'x', 'y'}};
        };
        WorldSetupTO made = TestMatchApp::Setup();
        made.SetRoot(app.root);
        made.seed = 7;
        // The quote is there to test how the name is escaped in the room filter.
        made.arena_id = "a\"1";
        setup = std::make_shared<WorldSetupTO>(made);
    }
    RoomResult Finish(const Request& request) {
        app.Frames(3);
        EXPECT_TRUE(request->completed);
        return request->result;
    }

    TestMatchApp app;
    TestPhotonService service{app.clock};
    SetupPtr setup;
};

TEST_F(PhotonMatchmakingTest, TheFirstPlayerOpensTheRoomThatTheSecondFinds) {
    app.config.matchmakingConfig.Make().findMatchEloLowerMinus = -150;
    app.config.matchmakingConfig->findMatchEloUpperAdd = 150;
    app.config.GameplaySettings.Make().photonMaxPlayersCountAdd = 2;
    KeyValueString region;
    region.key = "xy";
    region.value = "ASIA";
    app.config.multiplayerConfig.Make().vexaSyncToPhotonRegionMap.emplace_back(region);
    Device one(app, service, 1);
    Device two(app, service, 2);

    const Request first = one.matchmaking.JoinRoom({.setup = setup});
    EXPECT_EQ(Finish(first), RoomResult::Success);
    // A rating of 1000 gives 1000 - 150 = 850 and 1000 + 150 = 1150. The quote in the name of the
    // arena is doubled, or it would end the string too early.
    EXPECT_EQ(one.photon.filter, "C0 >= 850 and C0 <= 1150 and C1 == \"a\"\"1\"");
    // The fetched xy is looked up in the map, and the ASIA found there is turned into lower case.
    EXPECT_EQ(one.photon.connected.region, "asia");
    EXPECT_EQ(one.photon.created.maxPlayers, 2);
    EXPECT_EQ(one.photon.created.plugins, std::vector<std::string>{"InputLockstepPlugin"});

    const Request second = two.matchmaking.JoinRoom({.setup = setup});
    EXPECT_EQ(Finish(second), RoomResult::Success);
    EXPECT_EQ(second->room->id, first->room->id);
    EXPECT_EQ(second->room->setup->seed, 7);
    EXPECT_NE(one.photon.connected.playerName, two.photon.connected.playerName);

    const auto list = one.matchmaking.GetRooms();
    ASSERT_EQ(list->rooms.size(), 1U);
    EXPECT_TRUE(list->rooms[0]->name.starts_with("Ann"));
    // He is still in a room, so a search that names no room is refused by an exception.
    EXPECT_THROW(two.matchmaking.JoinRoom({.setup = setup}), InvalidOperationError);
    const auto wish = std::make_shared<WorldSetupTO>(*setup);
    wish->seed = 99;
    const Request again =
        two.matchmaking.JoinRoom({.setup = wish, .roomToJoin = two.matchmaking.CurrentRoom()});
    // No frame has passed: joining the room one is already in succeeds within the call, and the
    // seed 99 of the wish is ignored.
    EXPECT_EQ(again->result, RoomResult::Success);
    EXPECT_EQ(again->room->setup->seed, 7) << "the same for everybody in the room";
}

TEST_F(PhotonMatchmakingTest, EveryRequestIsAnswered) {
    Device device(app, service, 1);
    EXPECT_THROW(device.matchmaking.RejoinLastRoom(), InvalidOperationError);
    const auto gone = std::make_shared<MultiplayerRoom>(MultiplayerRoom{.id = "gone"});
    EXPECT_EQ(Finish(device.matchmaking.JoinRoom({.setup = setup, .roomToJoin = gone})),
              RoomResult::Unavailable);
    device.matchmaking.Disconnect();
    device.photon.reachable = false;
    EXPECT_EQ(Finish(device.matchmaking.JoinRoom({.setup = setup})),
              RoomResult::FailedDueToConnection);
    EXPECT_EQ(Finish(device.matchmaking.CreateRoom({.setup = setup})),
              RoomResult::FailedDueToConnection);
    // With the service out of reach the list is completed at once, so nobody waits for it.
    EXPECT_TRUE(device.matchmaking.GetRooms()->completed);

    // A client stuck between two states keeps the request open, and a second request meanwhile
    // throws. Disconnect then has to end the first.
    device.photon.state = PhotonState::Changing;
    const Request waiting = device.matchmaking.CreateRoom({.setup = setup});
    EXPECT_THROW(device.matchmaking.CreateRoom({.setup = setup}), InvalidOperationError);
    device.matchmaking.Disconnect();
    EXPECT_EQ(Finish(waiting), RoomResult::FailedDueToConnection);

    device.photon.listener->OnRoomJoined();  // nobody has asked for it
    EXPECT_EQ(device.photon.state, PhotonState::Disconnected);
    device.photon.listener->OnConnectionLost(1040);
    // The failed requests above have told only their callers; the single incident comes from the
    // lost connection.
    ASSERT_EQ(app.incidents.size(), 1U);
    EXPECT_EQ(app.incidents[0].code, ErrorCodes::PhotonDisconnected);
}

TEST_F(PhotonMatchmakingTest, PlaysOfflineWithoutTheService) {
    TestPlayer player;
    OfflinePhotonClient photon;
    PhotonMultiplayerMatchmaking matchmaking(app, player, photon, {});
    EXPECT_EQ(Finish(matchmaking.JoinRoom({.setup = setup})), RoomResult::FailedDueToConnection);
    EXPECT_EQ(Finish(matchmaking.CreateRoom({.setup = setup, .offlineMode = true})),
              RoomResult::Success);
    IInputSyncWriter& writer = *matchmaking.FrameSync();
    RecordedReader reader;
    // InitSync has to come first; starting without it throws.
    EXPECT_THROW(writer.StartFrameSync(reader, 67, 0), InvalidOperationError);
    writer.InitSync([](const SetupPtr& given, int userId, auto) {
        EXPECT_EQ(given->seed, 7);
        EXPECT_EQ(userId, 1);
    });
    writer.StartFrameSync(reader, 67, 0);
    writer.Queue(110, Hex("AA"), true);
    // 68 ms are just over one frame of 67 ms, so frame 1 comes and no other. In it the join, code
    // 197, stands before the queued 110.
    app.Frame(68);
    EXPECT_EQ(reader.Take(), "started 0, live, frame 1, 197 from 1, 110 from 1: AA, end");

    int arrived = 0;
    for (int i = 0; i < 1000; ++i) {
        // With false as the last argument a message may get lost, here about 5 in 100. Of 1000
        // some 950 arrive, and since chance moves that by about 7, a tolerance of 30 is wide
        // enough.
        writer.Send(5, {}, false);
        arrived += !reader.Take().empty();
    }
    EXPECT_NEAR(arrived, 950, 30);
    writer.StopFrames({}, 0);
    // Only 68 + 1 = 69 ms have passed and frame 2 would be due at 134, so it is the stop that
    // brings it out early.
    app.Frame(1);
    EXPECT_EQ(reader.Take(), "frame 2, end, stopped -1");
}

// Rooms of who plays alone all have the same name.
TEST_F(PhotonMatchmakingTest, EachMatchOfASessionIsItsOwn) {
    TestPlayer player;
    OfflinePhotonClient photon;
    PhotonMultiplayerMatchmaking matchmaking(app, player, photon, {});
    for (const int seed : {7, 8}) {
        const auto next = std::make_shared<WorldSetupTO>(*setup);
        next->seed = seed;
        EXPECT_EQ(Finish(matchmaking.CreateRoom({.setup = next, .offlineMode = true})),
                  RoomResult::Success);
        // If the second pass found the room of the first, it would be given seed 7 in place of 8.
        matchmaking.FrameSync()->InitSync(
            [&](const SetupPtr& given, int, auto) { EXPECT_EQ(given->seed, seed); });
        matchmaking.FrameSync()->Stop();
    }
}

TEST_F(PhotonMatchmakingTest, AConnectionThatHungIsTriedAgain) {
    Device device(app, service, 1);
    device.photon.state = PhotonState::Changing;
    const Request request = device.matchmaking.CreateRoom({.setup = setup});
    // After 14 * 1000 ms the request is still waiting. One more second makes 15, the hung attempt
    // is dropped, and the new one succeeds.
    app.Frames(14, 1000);
    EXPECT_FALSE(request->completed);
    app.Frame(1000);
    EXPECT_EQ(Finish(request), RoomResult::Success);
}

TEST_F(PhotonMatchmakingTest, AResumeFailsWhenTheRoomIsInAnotherMatch) {
    Device device(app, service, 1);
    Finish(device.matchmaking.CreateRoom({.setup = setup}));
    IInputSyncWriter& writer = *device.matchmaking.FrameSync();
    RecordedReader reader;
    writer.InitSync([](auto&&...) {});
    writer.StartFrameSync(reader, 67, 0);
    service.Tick(3);
    // Throws away what the first ticks have delivered, so the next Take shows the pause alone.
    reader.Take();
    writer.SetPaused(true);
    EXPECT_EQ(reader.Take(), "paused");

    SharedRoom& room = *service.rooms.begin()->second.shared;
    // The number after the underscore is the timeline of the match: an id like abc_12 would give
    // 12. The vote to stop has to name it.
    const std::string uniqueId = writer.UniqueRoomId();
    const auto timeline =
        static_cast<uint32_t>(std::stoul(uniqueId.substr(uniqueId.find('_') + 1)));
    // While the player is paused, somebody else has the match stopped and asks for the next. The
    // room is still there, but his match is no longer played in it.
    room.Raise(9, InputSyncConsts::REQUEST_STOP, StopVote{timeline}.ToBytes());
    room.Raise(9, InputSyncConsts::REQUEST_SYNC_CODE, {});
    writer.SetPaused(false);
    app.Frame();
    EXPECT_EQ(reader.Take(), "failed");

    writer.SetPaused(true);
    // Now the room itself is gone, and the reader is told in the same way.
    service.rooms.clear();
    writer.SetPaused(false);
    app.Frame();
    EXPECT_EQ(reader.Take(), "paused, failed");
    writer.SetPaused(true);
    device.photon.reachable = false;
    writer.SetPaused(false);
    app.Frame();
    // Only the service out of reach raises an incident; the two failures before it went to the
    // reader alone.
    ASSERT_EQ(app.incidents.size(), 1U);
    EXPECT_EQ(app.incidents[0].code, ErrorCodes::SoftRejoinFailure);
}

}  // namespace
}  // namespace grindle
