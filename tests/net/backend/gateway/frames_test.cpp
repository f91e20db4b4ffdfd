/*
 * Pins down the gateway's wire format: the exact bytes of headers, the cutting of a stream into
 * frames, and the way back from a frame to header and payload. A frame is a four-byte length and a
 * body, and the body begins with the header's own length. MakeFrame builds all of it, while
 * FrameCutter hands on bodies without the outer length, which is the form that
 * NetworkResponse::Decode expects.
 */
#include "net/backend/gateway/frames.h"

#include <gtest/gtest.h>

#include "foundation/bytes/gzip.h"
#include "support/hex.h"

namespace grindle {
namespace {

TEST(GatewayFrame, HasTheBytesThatTheGatewayExpects) {
    EXPECT_EQ(Text(ClientServerMessageHeader().ToBytes()), "12 00 1A 00");
    EXPECT_EQ(Text(ServerClientMessageHeader().ToBytes()), "0A 00 10 00 1A 00");
    EXPECT_EQ(Text(VersionInfoTO().ToBytes()), "0A 00 20 00");
    ServerClientMessageHeader redirect;
    redirect.redirectPort = -1;
    // Minus one is written as a 64-bit varint, so ten bytes follow the tag 48.
    EXPECT_EQ(Text(redirect.ToBytes()), "0A 00 10 00 1A 00 48 FF FF FF FF FF FF FF FF FF 01");

    ClientServerMessageHeader ping;
    ping.service = ping.tokenid = "ping";
    ping.supportsCompression = true;
    // The body has 0x12 = 18 bytes: four for the header's length and 0x0E = 14 for the header. The
    // empty payload adds none.
    EXPECT_EQ(Text(MakeFrame(ping, {})),
              "00 00 00 12 00 00 00 0E 12 04 70 69 6E 67 1A 04 70 69 6E 67 30 01");
}

TEST(GatewayFrame, IsCutOutOfTheStreamHoweverItArrives) {
    const std::vector<uint8_t> stream = Hex("00 00 00 02 61 62 00 00 00 01 63");
    for (size_t size = 1; size <= stream.size(); ++size) {
        FrameCutter cutter;
        std::string frames;
        for (size_t i = 0; i < stream.size(); i += size) {
            const auto part = std::span(stream).subspan(i, std::min(size, stream.size() - i));
            cutter.Take(part, [&](std::vector<uint8_t> body) {
                frames.append(body.begin(), body.end()) += ' ';
            });
            // Frames end after bytes 6 and 11. Parts of four bytes, for example, stop at 4 and 8,
            // both halfway, and then at the end.
            EXPECT_EQ(cutter.IsHalfway(), i + size != 6 && i + size < stream.size()) << i + size;
        }
        EXPECT_EQ(frames, "ab c ");
    }
    // The length alone must be enough to throw, before any body arrives: zero, the largest value,
    // and 16 MiB plus one.
    for (const char* length : {"00 00 00 00", "FF FF FF FF", "01 00 00 01"}) {
        EXPECT_THROW(FrameCutter().Take(Hex(length), [](auto) {}), Error) << length;
    }
}

TEST(GatewayFrame, GivesItsPayloadAsItWas) {
    ServerClientMessageHeader header;
    header.tokenid = "7-3945";
    const std::vector<uint8_t> payload(1000, 'x');
    for (const bool compressed : {false, true}) {
        header.compressed = compressed;
        const std::vector<uint8_t> frame = MakeFrame(header, compressed ? Gzip(payload) : payload);
        const auto response = NetworkResponse::Decode(std::span(frame).subspan(4));
        EXPECT_EQ(response.header->tokenid, "7-3945");
        EXPECT_EQ(response.header->status, GatewayStatus::GW_OK);
        EXPECT_TRUE(response.payload == payload);
    }
    // Payloads that are compressed by their word, but not in truth; and headers longer than the
    // frame.
    const std::vector<uint8_t> lie = MakeFrame(header, payload);
    // header.compressed is still true from the last round of the loop.
    EXPECT_THROW(NetworkResponse::Decode(std::span(lie).subspan(4)), Error);
    // In turn: too short for a length, a header byte promised but not there, a huge length, and a
    // header that breaks off after its first tag.
    for (const char* body : {"00 00", "00 00 00 01", "FF FF FF FF 00", "00 00 00 01 0A"}) {
        EXPECT_THROW(NetworkResponse::Decode(Hex(body)), Error) << body;
    }
}

}  // namespace
}  // namespace grindle
