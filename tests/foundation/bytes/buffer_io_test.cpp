/*
 * Checks the exact bytes a BufferIO writes, how it reads them back, and what it does at its end or
 * with bad input. Reading and writing move one shared position, so a buffer that was written is
 * read through a second one made from its bytes.
 */
#include "foundation/bytes/buffer_io.h"

#include <gtest/gtest.h>

#include <functional>

#include "foundation/bytes/circular_array_buffer.h"
#include "foundation/core/errors.h"
#include "support/hex.h"

namespace grindle {
namespace {

TEST(BufferIO, WritesTheKnownBytesAndReadsThemBack) {
    BufferIO out(1);
    // Signs are folded into the lowest bit, so 0, -1 and 1 become 0, 1 and 2. Seven bits go into
    // each byte, lowest first: 300 gives AC 02. INT32_MIN becomes 0xFFFFFFFF and needs five bytes.
    for (int value : {0, -1, 1, INT32_MIN}) out.Write(value);
    out.Write(300u);
    // 70000 is 0x11170. The lower 16 bits are written, high byte first, so 0x1170 comes back.
    out.WriteInt16R(70000);
    out.WriteInt32R(-2);
    out.Write(true);
    out.Write("ab");
    out.Write("");
    out.WriteSized({});
    EXPECT_EQ(Text(out.GetBytes(0)),
              "00 01 02 FF FF FF FF 0F AC 02 11 70 FF FF FF FE 01 02 61 62 00 00");

    BufferIO in(out.GetBytes(0));
    for (int value : {0, -1, 1, INT32_MIN}) EXPECT_EQ(in.ReadInt(), value);
    EXPECT_EQ(in.ReadUint(), 300u);
    EXPECT_EQ(in.ReadInt16R(), 0x1170);
    EXPECT_EQ(in.ReadInt32R(), -2);
    EXPECT_TRUE(in.ReadBool());
    EXPECT_EQ(in.ReadString(), "ab");
    EXPECT_EQ(in.ReadString(), "");
    EXPECT_TRUE(in.ReadSizedBytes().empty());
    EXPECT_EQ(in.Available(), 0);
}

TEST(BufferIO, NothingIsReadPastTheEnd) {
    // "80" announces another byte that is not there. The fifth byte of a number has room for four
    // bits, so 10 would be a 33rd bit. A huge count must fail as well, not wrap around.
    struct {
        const char* bytes;
        std::function<void(BufferIO&)> read;
    } const cases[] = {
        {"", [](BufferIO& in) { in.ReadByte(); }},
        {"01 02 03", [](BufferIO& in) { in.ReadInt32R(); }},
        {"80", [](BufferIO& in) { in.ReadUint(); }},
        {"FF FF FF FF 10", [](BufferIO& in) { in.ReadInt(); }},
        {"05 61", [](BufferIO& in) { in.SetPosition(0), in.ReadString(); }},
        {"61", [](BufferIO& in) { in.ReadBytes(0xFFFFFFFF); }},
        {"61", [](BufferIO& in) { in.ReadView(2); }},
        {"61", [](BufferIO& in) { in.SetRange(1, 1); }},
    };
    for (const auto& known : cases) {
        BufferIO in(Hex(known.bytes));
        EXPECT_THROW(known.read(in), EndOfStreamError) << known.bytes;
    }
    BufferIO in(Hex("80"));
    uint32_t value;
    EXPECT_FALSE(in.TryReadUint(value));
    // A failed try takes nothing, so it can be repeated once more bytes are there.
    EXPECT_EQ(in.Position(), 0);
}

TEST(BufferIO, AViewKeepsItsBytesWhenTheOtherGrows) {
    BufferIO buffer(Hex("01 02 03 04"));
    BufferIO view = buffer.ReadView(2);
    // Emptied and then filled with five bytes, the buffer overwrites its start and outgrows its
    // four.
    buffer.SetRange(0, 0);
    buffer.Write(std::span<const uint8_t>(Hex("09 09 09 09 09")));
    EXPECT_EQ(view.ReadInt16R(), 0x0102);
    EXPECT_EQ(view.Available(), 0);
}

TEST(BufferIO, AQueueIsShortenedOnceItIsMostlyRead) {
    BufferIO queue(Hex("00 01 02 03 04 05 06 07 08 09"));
    queue.SkipRead(7);
    EXPECT_THROW(queue.ShiftToLeft(3), ArgumentError);
    // The bytes from 05 on remain. The end moves from 10 to 5 and the reading position from 7 to
    // 2, where 07 now is.
    queue.ShiftToLeft(5);
    EXPECT_EQ(queue.EndPosition(), 5);
    EXPECT_EQ(queue.ReadByte(), 7);
}

TEST(BufferIO, WritingOverOldBytesLeavesTheEndInTheStorage) {
    BufferIO buffer(Hex("01 02 03 04"));
    buffer.WriteInt16R(5);
    // The two bytes written replaced 01 02 and moved the position; the end stayed at 4.
    EXPECT_EQ(buffer.Available(), 2);
    EXPECT_EQ(buffer.ReadInt16R(), 0x0304);
    EXPECT_THROW(buffer.ReadByte(), EndOfStreamError);
}

TEST(BufferIO, TextsAreValidWhateverWasSent) {
    BufferIO in(Hex("03 61 FF 62"));
    EXPECT_EQ(in.ReadString(), "a\uFFFDb");
}

TEST(CircularArrayBuffer, HoldsTheLatest) {
    CircularArrayBuffer<int> ring(32);
    for (int i = 0; i < 40; ++i) ring.Add(i);
    // Indices go on counting: of 40 values the last 32 remain, 8 to 39.
    EXPECT_EQ(ring.LowestIndex(), 8);
    EXPECT_EQ(ring.TryGetAtIndex(7), nullptr);
    EXPECT_EQ(ring.TryGetAtIndex(40), nullptr);
    EXPECT_EQ(*ring.TryGetAtIndex(8), 8);
    EXPECT_EQ(*ring.TryGetAtIndex(39), 39);
}

}  // namespace
}  // namespace grindle
