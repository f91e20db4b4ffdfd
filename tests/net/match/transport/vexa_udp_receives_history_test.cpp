#include "net/match/transport/vexa_udp_receives_history.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

struct VexaUdpReceivesHistoryTest : testing::Test {
    ConnectionErrors Receive(int seqId, int size = 0) {
        BufferIO body;
        body.WriteInt16R(seqId);
        body.WriteInt16R(size);
        body.Write(std::vector<uint8_t>(static_cast<size_t>(size)));
        body.SetPosition(0);
        return history.ReadSeqBodies(body, SteadyTime(), stream);
    }

    VexaUdpReceivesHistory history;
    std::vector<uint8_t> stream;
};

TEST_F(VexaUdpReceivesHistoryTest, TellsWhichOfTheLast32HaveCome) {
    const struct {
        int received, last;
        uint32_t mask;
    } steps[] = {
        {10, 10, 0},           {12, 12, 0x4000'0000},  // 10 is there
        {11, 12, 0xC000'0000},                         // and 11, too
        {44, 44, 0x0000'0001},                         // 12 alone is near enough
        {11, 44, 0x0000'0001}, {0, 44, 0x0000'0001},   // not part of the stream
    };
    for (const auto& [received, last, mask] : steps) {
        EXPECT_EQ(Receive(received), ConnectionErrors::None) << received;
        EXPECT_EQ(history.LastReceivedSequenceId(), last) << received;
        EXPECT_EQ(history.LastReceivedMask(), mask) << received;
    }
    EXPECT_EQ(Receive(77), ConnectionErrors::TheirSequenceIdWasTooHigh);
    EXPECT_EQ(history.LastReceivedSequenceId(), 44);
}

TEST_F(VexaUdpReceivesHistoryTest, HoldsNoMoreThanAGapExplains) {
    int id = 2;
    while (id < 65535 && Receive(id, 60'000) == ConnectionErrors::None) ++id;
    EXPECT_EQ(id - 2, VexaUdpReceivesHistory::MaxEarlyBytes / 60'000);
    EXPECT_EQ(history.LastReceivedSequenceId(), id - 1) << "what was dropped is not acknowledged";
}

}  // namespace
}  // namespace grindle
