/*
 * Pins down the bytes of the room protocol and what its readers do with input that ends early.
 */
#include <gtest/gtest.h>

#include "foundation/core/errors.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/protocol/room_messages.h"
#include "support/hex.h"

namespace grindle {
namespace {

TEST(LockStep, RoomMessagesHaveTheirBytes) {
    const FrameSyncRequest first{.msPerFrame = 67, .hideRoomInSeconds = 30};
    // 67 is doubled to 134 and written in groups of seven bits, low ones first: 86 01. 30 becomes
    // 60, which is 3C. The zeros between them keep the places of the unset frame and timeline.
    EXPECT_EQ(Text(first.ToBytes()), "86 01 00 00 3C");
    const FrameSyncRequest resume{.msPerFrame = 67, .fromFrame = 300, .timelineId = 2};
    // 300 doubled is 600, D8 04, while the timeline 2 is written undoubled.
    EXPECT_EQ(Text(resume.ToBytes()), "86 01 D8 04 02");
    EXPECT_EQ(Text(StopVote{2, 5000}.ToBytes()), "02 90 4E");
    EXPECT_EQ(Text(SyncAnswer{}.ToBytes()), "00");
}

TEST(LockStep, MissingFieldsHaveTheirDefaults) {
    const FrameSyncRequest empty = FrameSyncRequest::Read({});
    EXPECT_EQ(empty.msPerFrame, 100);
    EXPECT_EQ(empty.hideRoomInSeconds, std::nullopt);
    EXPECT_EQ(FrameSyncRequest::Read(Hex("86 01")).msPerFrame, 67);
    EXPECT_EQ(StopVote::Read(Hex("02")).minWaitForRestartMs, 0);
    // 86 announces another byte. A field may be missing, but not cut in half.
    EXPECT_THROW(FrameSyncRequest::Read(Hex("86")), EndOfStreamError);
}

TEST(LockStep, AMessageIsReadOnceItIsWhole) {
    const std::vector<uint8_t> bytes = Hex("C7 00 04 01 C5 01 00 05 02 01 AA");
    // The first message has 7 bytes: code, sender, length 4 and the payload. With fewer, the
    // position must stay at 0 so that reading can start again later.
    for (int size = 0; size < 7; ++size) {
        BufferIO input(std::vector(bytes.begin(), bytes.begin() + size));
        EXPECT_FALSE(TryReadSyncMessage(input)) << size;
        EXPECT_EQ(input.Position(), 0);
    }
    BufferIO input(bytes);
    std::optional<SyncMessage> frame = TryReadSyncMessage(input);
    ASSERT_TRUE(frame);
    EXPECT_EQ(frame->code, InputSyncConsts::SYNC_FRAME_CODE);
    EXPECT_EQ(frame->payload.ReadUint(), 1U);
    const std::optional<SyncMessage> joined = TryReadSyncMessage(frame->payload);
    ASSERT_TRUE(joined);
    EXPECT_EQ(joined->code, InputSyncConsts::PLAYER_JOINED_CODE);
    EXPECT_EQ(joined->sender, 1);
    EXPECT_EQ(frame->payload.Available(), 0);
    EXPECT_EQ(TryReadSyncMessage(input)->sender, 2);
}

TEST(LockStep, ARoomFrameIsReadAsAWhole) {
    // 02 is frame 1 doubled, C6 02 gives the timeline and C3 the stop. Only the join C5 and the
    // input 6E become messages.
    const RoomFrame frame = RoomFrame::Read(Hex("02 C6 02 C5 01 00 6E 01 02 AA BB C3"));
    EXPECT_EQ(frame.number, 1);
    EXPECT_EQ(frame.timelineId, 2U);
    EXPECT_TRUE(frame.stops);
    ASSERT_EQ(frame.messages.size(), 2U);
    EXPECT_EQ(frame.messages[1].code, 110);
    EXPECT_EQ(Text(frame.messages[1].payload.Unread()), "AA BB");

    // A join that the room has cut off harms nothing, an input does.
    EXPECT_EQ(RoomFrame::Read(Hex("04 6E 01 00 C5 02")).messages.size(), 1U);
    EXPECT_THROW(RoomFrame::Read(Hex("04 6E 01 00 6E 02")), EndOfStreamError);
    // Length 5, but one byte left.
    EXPECT_THROW(RoomFrame::Read(Hex("04 6E 01 05 00")), EndOfStreamError);
}

}  // namespace
}  // namespace grindle
