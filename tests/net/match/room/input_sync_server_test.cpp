/*
 * Drives an InputSyncServer against a room that only records, from the first join through frames,
 * votes and history to the end of the room. Nothing runs by itself: a tick of the room calls the
 * callback that the server has registered, the server sends its next frame back into the room, and
 * the checks read what was recorded, in places byte by byte. Time passes only when a test moves
 * the clock, which ticks do not do. Tests that need timelineId call Start first, because that
 * reads the number from frame 1.
 */
#include "net/match/room/input_sync_server.h"

#include <gtest/gtest.h>

#include <limits>
#include <utility>

#include "net/match/protocol/input_sync_consts.h"
#include "support/hex.h"
#include "support/test_clock.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;

struct Sent {
    uint8_t code;
    std::vector<uint8_t> data;
    std::optional<int> playerId;
};

// A room whose timer the test turns.
struct RecordedRoom : IServerRoom {
    void LogInfo(const std::string&) override {}
    void Send(uint8_t code, std::span<const uint8_t> data, std::optional<int> playerId) override {
        sent.push_back({code, {data.begin(), data.end()}, playerId});
    }
    void StartRepeatingTimer(std::function<void()> callback, double intervalInSeconds) override {
        // A second start without a stop in between fails the test, and the running timer stays,
        // since ASSERT_FALSE returns at once.
        ASSERT_FALSE(timer);
        timer = std::move(callback);
        interval = intervalInSeconds;
    }
    void StopRepeatingTimer() override { timer = nullptr; }
    void SetRoomVisible(bool isVisible) override { visible = isVisible; }
    void EndRoom(int code, const std::string&) override { endCode = code; }

    // Ends early when the server stops the timer; the ticks left over do nothing.
    void Tick(int count = 1) {
        for (; count > 0 && timer; --count) {
            const std::function<void()> callback = timer;  // it may stop the timer
            callback();
        }
    }

    std::vector<Sent> sent;
    std::function<void()> timer;
    double interval = 0;
    std::optional<bool> visible;
    int endCode = 0;
};

class InputSyncServerTest : public testing::Test {
  protected:
    void Ask(int player, const FrameSyncRequest& request) {
        EXPECT_FALSE(server.OnReceive(player, Codes::REQUEST_SYNC_CODE, request.ToBytes()));
    }
    // A laterTimeline of 1 votes for the number after the running one.
    void Vote(int player, int minWaitMs = 0, uint32_t laterTimeline = 0) {
        const StopVote vote{timelineId + laterTimeline, minWaitMs};
        server.OnReceive(player, Codes::REQUEST_STOP, vote.ToBytes());
    }
    // Starts with players 1 to n, and frame 1 sent.
    void Start(int players) {
        for (int id = 1; id <= players; ++id) server.OnJoin(id);
        Ask(1, {.msPerFrame = 67});
        room.Tick();
        // Frame 1 carries the number of the timeline. Later frames go without it, so value() would
        // throw there.
        timelineId = LastFrame().timelineId.value();
    }
    RoomFrame LastFrame() const { return RoomFrame::Read(room.sent.back().data); }
    std::vector<Sent> Take() { return std::exchange(room.sent, {}); }

    TestClock clock;
    RecordedRoom room;
    InputSyncServer server{room, true, clock};
    uint32_t timelineId = 0;
};

TEST_F(InputSyncServerTest, FramesCarryWhatPlayersDo) {
    server.OnJoin(1);
    server.OnJoin(2);
    // Joining twice must give one entry: C5 02 stands only once in the frame below.
    server.OnJoin(2);
    server.OnReceive(1, 110, Hex("AA"));  // too early
    Ask(1, {.msPerFrame = 67, .hideRoomInSeconds = 30});
    const std::vector<Sent> answer = Take();
    ASSERT_EQ(answer.size(), 1U);
    EXPECT_EQ(answer[0].code, Codes::RESPONSE_SYNC_CODE);
    EXPECT_EQ(answer[0].playerId, 1);
    EXPECT_EQ(Text(answer[0].data), "00 00");
    EXPECT_DOUBLE_EQ(room.interval, 0.067);

    server.OnReceive(2, 110, Hex("AA BB"));
    EXPECT_TRUE(server.OnReceive(2, 90, {}));  // passed on by the room
    EXPECT_FALSE(server.OnReceive(2, 99, {}));
    room.Tick();
    // Frame 1 is written as 02, and frame 2 further down as 04. The timeline's number is not known
    // beforehand, so it is copied from the frame itself and only its place after C6 is checked.
    // Each entry then has a code, a player, a size and the payload: 6E is 110, from player 2, with
    // the 2 bytes AA BB. The AA that came too early must be missing.
    BufferIO expected(Hex("02 C6"));
    expected.SetRange(2, 0);
    expected.Write(LastFrame().timelineId.value());
    expected.Write(std::span<const uint8_t>(Hex("C5 01 00 C5 02 00 6E 02 02 AA BB")));
    EXPECT_EQ(Text(room.sent.back().data), Text(expected.GetBytes(0)));
    EXPECT_EQ(room.sent.back().playerId, std::nullopt);

    server.OnJoin(3);
    server.OnLeave(1);
    room.Tick();
    EXPECT_EQ(Text(room.sent.back().data), "04 C5 03 00 C4 01 00");
}

TEST_F(InputSyncServerTest, HidesTheRoomOnceItsTimeHasCome) {
    Ask(1, {.msPerFrame = 500, .hideRoomInSeconds = 2});
    // Three frames of 500 ms make 1.5 seconds, and the fourth completes the 2 seconds. The clock
    // stands still here, so the server has to count frames and not real time.
    room.Tick(3);
    EXPECT_EQ(room.visible, true);
    room.Tick();
    EXPECT_EQ(room.visible, false);
}

TEST_F(InputSyncServerTest, AThirdOfThePlayersEndsTheTimeline) {
    Start(5);
    Vote(1, 0, 1);  // for another timeline
    Vote(1);
    Vote(1);
    EXPECT_TRUE(server.TimelineActive());
    Take();
    // One vote of five was too few, and neither repeating it nor voting for another timeline
    // helped. Now it is one of four, so OnLeave has to count again. The last frame goes out at
    // once, without a tick: frame 2 with the leaving of player 5 and then C3.
    server.OnLeave(5);  // now one vote is enough
    EXPECT_FALSE(server.TimelineActive());
    EXPECT_FALSE(room.timer);
    ASSERT_EQ(room.sent.size(), 1U);
    EXPECT_EQ(Text(room.sent[0].data), "04 C4 05 00 C3");
}

TEST_F(InputSyncServerTest, TheNextTimelineWaitsUntilItMayStart) {
    Start(1);
    Vote(1, 300'000);  // three minutes at most
    Take();
    clock.passed += std::chrono::milliseconds(179'999);
    // One millisecond short of the 180,000, so this request cannot start a timeline. The ended one
    // is still answered with its history: frame 1 and the frame that stopped it. Its time is 2 *
    // 67 + 179,999 = 180,133 ms.
    Ask(1, {.msPerFrame = 67, .timelineId = timelineId});
    EXPECT_FALSE(server.TimelineActive());
    ASSERT_EQ(room.sent.size(), 2U);
    const SyncAnswer answer = SyncAnswer::Read(room.sent[0].data);
    EXPECT_EQ(answer.framesInHistory, 2);
    EXPECT_EQ(answer.msSinceTimelineStart, 2 * 67 + 179'999);
    EXPECT_EQ(room.sent[1].code, Codes::SYNC_HISTORY);

    clock.passed += std::chrono::milliseconds(1);
    Ask(1, {.msPerFrame = 20});
    EXPECT_TRUE(server.TimelineActive());
    // 20 ms for a frame is too short for the server, which takes 33 instead.
    EXPECT_DOUBLE_EQ(room.interval, 0.033);
    room.Tick();
    EXPECT_EQ(LastFrame().number, 1);
    EXPECT_EQ(LastFrame().timelineId, timelineId + 1);

    Take();
    Ask(1, {.timelineId = timelineId});
    ASSERT_EQ(room.sent.size(), 1U);
    EXPECT_EQ(Text(room.sent[0].data), "00");  // the old one is over
}

TEST_F(InputSyncServerTest, HistoryComesInPages) {
    Start(1);
    room.Tick(199);
    using Pages = std::vector<std::pair<int, int>>;
    // Gives the first and last frame number of each page that answers a request. The numbers in
    // between are not checked.
    const auto pages = [&](int fromFrame) {
        Take();
        Ask(1, {.fromFrame = fromFrame});
        Pages firstAndLast;
        for (const Sent& message : Take()) {
            if (message.code != Codes::SYNC_HISTORY) continue;
            BufferIO page(message.data);
            const int first = RoomFrame::Read(page.ReadSizedBytes()).number;
            int last = first;
            while (page.Available() > 0) last = RoomFrame::Read(page.ReadSizedBytes()).number;
            firstAndLast.push_back({first, last});
        }
        return firstAndLast;
    };
    EXPECT_EQ(pages(0), (Pages{{1, 200}}));
    room.Tick(50);
    EXPECT_EQ(pages(1), (Pages{{1, 200}, {201, 250}}));
    // A page ends at frame 200 wherever the request begins: 151 to 250 are only 100 frames and
    // still come in two pages.
    EXPECT_EQ(pages(151), (Pages{{151, 200}, {201, 250}}));
    EXPECT_EQ(pages(250), (Pages{{250, 250}}));
    EXPECT_EQ(pages(9999), Pages{});
    // Like 0, the smallest int means from the beginning.
    EXPECT_EQ(pages(std::numeric_limits<int>::min()), (Pages{{1, 200}, {201, 250}}));
}

TEST_F(InputSyncServerTest, AnEmptyRoomStandsStillAndCatchesUp) {
    Start(1);
    // 3000 / 67 is 44.8 and gives 45 frames. 20,000 / 67 would be 298, but only 150 are added.
    for (const auto& [breakMs, frames] : {std::pair(3000, 45), std::pair(20'000, 150)}) {
        const int before = server.CurrentFrame();
        server.OnRoomEndOrEmpty();
        EXPECT_FALSE(room.timer);
        clock.passed += std::chrono::milliseconds(breakMs);
        // Frames sent before the break would fail the loop below, which wants the catching up to
        // go without live frames.
        Take();
        Ask(1, {.timelineId = timelineId});
        EXPECT_EQ(server.CurrentFrame(), before + frames);
        EXPECT_TRUE(room.timer);
        for (const Sent& message : room.sent) EXPECT_NE(message.code, Codes::SYNC_FRAME_CODE);
    }
}

TEST_F(InputSyncServerTest, AFullHistoryEndsTheRoomForGood) {
    Start(1);
    // Start has sent frame 1, so there is space for exactly one more after this.
    room.Tick(InputSyncServer::kMaxHistory - 2);
    EXPECT_EQ(room.endCode, 0);
    room.Tick();
    EXPECT_EQ(room.endCode, Codes::ERROR_MAX_FRAME_REACHED);
    EXPECT_EQ(LastFrame().number, InputSyncServer::kMaxHistory);
    Ask(1, {});
    EXPECT_FALSE(room.timer);
}

TEST_F(InputSyncServerTest, ABrokenMessageHarmsNobody) {
    Start(2);
    EXPECT_FALSE(server.OnReceive(2, Codes::REQUEST_STOP, {}));
    EXPECT_FALSE(server.OnReceive(2, Codes::REQUEST_SYNC_CODE, Hex("86")));
    room.Tick();
    // Frame 2 without entries: neither message has left a trace in it.
    EXPECT_EQ(Text(room.sent.back().data), "04");
}

}  // namespace
}  // namespace grindle
