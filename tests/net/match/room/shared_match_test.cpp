/*
 * Runs complete client worlds against one real server and checks that they compute the same game.
 * What a player does in his world leaves through QueueHandler for the shared room, the server puts
 * it into the next frame, and each player's RoomStream hands that frame to his WorldReader. The
 * match moves on with room.Tick(). Everything runs nested in one thread, so the room's answer
 * arrives before the request returns.
 */
#include <gtest/gtest.h>

#include "net/match/protocol/input_sync_consts.h"
#include "net/match/room/room_stream.h"
#include "net/match/support/shared_room.h"
#include "net/match/support/test_match_app.h"
#include "net/match/support/world_reader.h"
#include "simulation/entities/entity.h"
#include "simulation/io/recording.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;

// Whole worlds that meet in a room.
class SharedMatchTest : public testing::Test {
  protected:
    struct Player {
        Player(SharedMatchTest& test, int id)
            : room(test.room), client(test.content.config, *test.content.setupTO, id) {
            // The lambdas here and in Enter hold this, so a Player must stay where he is, and the
            // room must not tick once he is gone.
            client.world.IO->QueueHandler = [this](uint8_t code, std::vector<uint8_t> message,
                                                   bool) {
                room.Raise(client.playerId, code, message);
            };
            stream.emplace(test.app, offStream);
            // Comes before Enter, because the room answers within that call and the stream needs
            // its reader by then.
            stream->Start(reader);
            Enter();
        }
        void Enter() {
            room.Join(client.playerId, [this](uint8_t code, int sender, auto data) {
                stream->Receive(code, sender, data);
            });
            // A returning stream asks from the frame it has reached and does not play the match
            // again. A negative SyncedFrame is sent as 0, the beginning.
            const FrameSyncRequest request{.msPerFrame = 67,
                                           .fromFrame = std::max(0, stream->SyncedFrame()),
                                           .timelineId = stream->TimelineId()};
            room.Raise(client.playerId, Codes::REQUEST_SYNC_CODE, request.ToBytes());
        }
        void ChooseHero() {
            const WorldPlayerTO player = TestMatch::MakePlayer(client.playerId);
            client.world.IO->UserJoinTeam(player, client.playerId);
            // The join has to come back in a frame before the hero is chosen. The choice itself
            // waits for the caller's next tick, so Hero() is of use only after that.
            room.Tick();
            client.world.IO->UserChooseHero(*player.characters[0], false);
        }
        void Walk(int x, int y) {
            const FVector here = client.Hero().Position();
            client.world.IO->UserHeroControl(here, here + FVector::FromWhole(x, y),
                                             WeaponTypeAssignment::None, FVector());
        }

        SharedRoom& room;
        TestClient client;
        WorldReader reader{client};
        IInputSyncWriter::MessageSignal offStream;
        std::optional<RoomStream> stream;
    };

    TestMatchApp app;
    SharedRoom room{app.clock};
    TestMatch content{TestContent(), 0};
};

TEST_F(SharedMatchTest, WhoDropsOutComesBackIntoTheSameWorld) {
    Player one(*this, 1);
    Player two(*this, 2);
    one.ChooseHero();
    two.ChooseHero();
    room.Tick(5);
    for (int i = 0; i < 60; ++i) {
        one.Walk(1, i % 3);
        two.Walk(-1, 0);
        room.Tick();
    }
    const int leftAt = two.client.world.Frame();
    room.Leave(2);
    // Player two left after 67 frames and misses 300, so his way back crosses the end of a history
    // page at frame 200. The remainder -i % 4 runs through 0, -1, -2 and -3.
    for (int i = 0; i < 300; ++i) {
        one.Walk(-i % 4, 1);
        room.Tick();
    }
    EXPECT_EQ(two.client.world.Frame(), leftAt);
    // Has to come before Enter, since the missed frames arrive within that call.
    two.stream->Resume();
    two.Enter();
    room.Tick();
    two.Walk(0, 1);
    room.Tick(30);

    Player late(*this, 3);
    room.Tick();

    // There is one hash fewer than frames sent. The late player gets the history from its
    // beginning, so his list must equal the others' from the first entry on.
    EXPECT_EQ(one.reader.hashes.size(), room.server.CurrentFrame() - 1);
    EXPECT_EQ(one.reader.hashes, two.reader.hashes);
    EXPECT_EQ(one.reader.hashes, late.reader.hashes);
    EXPECT_EQ(one.reader.events.Take(), "started 0, live");
    EXPECT_EQ(two.reader.events.Take(), "started 0, live, resumed");
    // He came after 398 frames, and one more followed: (399 - 1) * 67 = 26,666 ms.
    EXPECT_EQ(late.reader.events.Take(),
              "started " + std::to_string((one.client.world.Frame() - 1) * 67) + ", live");
    EXPECT_EQ(one.client.errors, std::vector<std::string>());
}

TEST_F(SharedMatchTest, NoPlayerSpeaksForTheRoom) {
    Player one(*this, 1);
    room.Tick(5);
    one.reader.events.Take();
    BufferIO frame;
    // This is the number that the stream expects next, so the message can be refused only for its
    // sender: the room itself speaks as 0, not as 2.
    frame.Write(one.stream->SyncedFrame() + 1);
    frame.Write(Codes::STOPPED_CODE);
    one.stream->Receive(Codes::SYNC_FRAME_CODE, 2, frame.GetBytes(0));
    one.stream->Receive(Codes::RESPONSE_SYNC_CODE, 2, SyncAnswer().ToBytes());
    room.Tick(2);
    EXPECT_EQ(one.client.world.Frame(), 7);
    EXPECT_EQ(one.reader.events.Take(), "");
}

TEST_F(SharedMatchTest, TheRecordingOfAMatchPlaysUpToItsLastFrame) {
    Player one(*this, 1);
    one.ChooseHero();
    room.Tick(5);
    const FVector start = one.client.Hero().Position();
    for (int i = 0; i < 30; ++i) {
        one.Walk(1, 0);
        room.Tick();
    }
    EXPECT_NE(one.client.Hero().Position(), start);
    // The vote of the only player is enough, and the stop reaches him within this call, so no tick
    // is needed.
    room.Raise(1, Codes::REQUEST_STOP, StopVote{one.stream->TimelineId()}.ToBytes());
    EXPECT_EQ(one.reader.events.Take(), "started 0, live, stopped -1");

    // Emptied here so that the check below sees only what the replay logs.
    app.log.Take();
    WorldSetupTO setup = *content.setupTO;
    const ByteLog& recording = one.client.world.FindComponent<WorldIORecorder>()->Recording();
    setup.recording = recording.GetBytes(0);
    TestClient replay(content.config, setup, 0);
    // The room has sent 37 frames: 1 + 5 + 30 and the one that stops. The ticks left over must not
    // move the world on, or the frame numbers below would differ.
    for (int i = 0; i < 100; ++i) {
        replay.world.FindComponent<WorldIOPlayback>()->TickPlayback();
    }
    EXPECT_EQ(app.log.Take(), "");
    EXPECT_EQ(replay.world.Frame(), one.client.world.Frame());
    EXPECT_EQ(replay.world.GetStateHashCode(), one.client.world.GetStateHashCode());
}

}  // namespace
}  // namespace grindle
