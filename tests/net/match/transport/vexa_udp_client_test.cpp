#include "net/match/transport/vexa_udp_client.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>

#include "foundation/core/errors.h"
#include "net/match/support/udp_echo_relay.h"
#include "support/wait_until.h"

namespace grindle {
namespace {

using namespace std::chrono_literals;

struct VexaUdpClientTest : testing::Test {
    std::unique_ptr<VexaUdpClient> Connected(VexaUdpClientSettings settings) {
        auto client = std::make_unique<VexaUdpClient>(settings);
        client->Connect();
        EXPECT_TRUE(WaitUntil([&] { return client->State() == ConnectionState::Connected; }));
        return client;
    }
    size_t Read(VexaUdpClient& client, std::vector<uint8_t>& into) {
        client.ReadUsing([&](BufferIO& unread) {
            into.insert(into.end(), unread.Unread().begin(), unread.Unread().end());
            return unread.Available();
        });
        return into.size();
    }

    UdpEchoRelay relay;
    VexaUdpClientSettings settings{{"127.0.0.1", relay.Port()}};
};

TEST_F(VexaUdpClientTest, CarriesAStreamAndConnectsAgain) {
    std::atomic<size_t> seenAtOnce = 0;
    settings.directReadCallback = [&](std::span<const uint8_t> bytes) {
        seenAtOnce += bytes.size();
    };
    VexaUdpClient client(settings);
    client.Send(std::vector<uint8_t>{1});  // goes nowhere
    for (int connection = 0; connection < 2; ++connection) {
        client.Connect();
        EXPECT_THROW(client.Connect(), Error);
        std::vector<uint8_t> sent, echoed;
        for (int i = 0; i < 200; ++i) {
            const std::vector<uint8_t> message(static_cast<size_t>(i * 7), static_cast<uint8_t>(i));
            sent.insert(sent.end(), message.begin(), message.end());
            client.Send(message);
        }
        EXPECT_TRUE(WaitUntil([&] { return Read(client, echoed) >= sent.size(); }));
        EXPECT_TRUE(echoed == sent);
        client.Close();
        EXPECT_EQ(client.State(), ConnectionState::NotConnected);
        EXPECT_EQ(client.DisconnectedError(), ConnectionErrors::None);
        EXPECT_EQ(seenAtOnce.exchange(0), sent.size());
    }
}

TEST_F(VexaUdpClientTest, MayBeDestroyedByItsReader) {
    auto client = Connected(settings);
    client->Send(std::vector<uint8_t>{1, 2, 3});
    EXPECT_TRUE(WaitUntil([&] {
        client->ReadUsing([&](BufferIO&) {
            client.reset();
            return 3;
        });
        return !client;
    }));
}

TEST_F(VexaUdpClientTest, RejectsAHostThatIsNoAddress) {
    EXPECT_THROW(VexaUdpClient(VexaUdpClientSettings({"relay.example", 1})), ArgumentError);
}

TEST_F(VexaUdpClientTest, NeverHoldsAMessageBack) {
    const auto client = Connected(settings);
    std::vector<SteadyTime::duration> roundTrips;
    for (int i = 0; i < 100; ++i) {
        std::vector<uint8_t> answer;
        const SteadyTime start = SteadyTime::clock::now();
        client->Send(std::vector<uint8_t>(10));
        ASSERT_TRUE(WaitUntil([&] { return Read(*client, answer) == 10; }));
        roundTrips.push_back(SteadyTime::clock::now() - start);
    }
    std::sort(roundTrips.begin(), roundTrips.end());
    EXPECT_LT(roundTrips[50], 10ms) << "as if it had waited for the next round";
}

}  // namespace
}  // namespace grindle
