#include "net/match/transport/vexa_udp_session.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <set>

#include "foundation/core/enum_names.h"
#include "foundation/core/errors.h"
#include "net/match/support/simulated_link.h"
#include "net/match/support/udp_relay_session.h"
#include "support/hex.h"

namespace grindle {
namespace {

using namespace std::chrono_literals;

// A client whose datagrams are looked at, in a time of its own.
struct VexaUdpSessionTest : testing::Test {
    std::string Sent() { return std::exchange(sent, {}); }
    void Tick(std::chrono::milliseconds time) {
        for (const SteadyTime end = now + time; now < end;) session.Tick(now += 50ms);
    }
    void Receive(std::string_view datagram) {
        session.Receive(BufferIO(Hex(datagram)), now, stream);
    }
    void Acknowledge(int seqId) {
        BufferIO header;
        header.WriteInt16R(0x1234);
        header.WriteInt16R(seqId);
        header.WriteInt32R(seqId == 1 ? 0 : -1);
        header.SetPosition(0);
        session.Receive(header, now, stream);
    }
    void Connect() {
        session.Start(now);
        session.Tick(now);
        Acknowledge(1);
        Sent();
    }

    VexaUdpClientSettings settings{HostAndPort{}};
    std::string sent;
    int newestChunk = 0;  // below 256
    bool isAway = false;  // the network
    VexaUdpSession session{settings, [this](std::span<const uint8_t> datagram) {
                               if (isAway) throw Error("Network is unreachable");
                               sent += (sent.empty() ? "" : " | ") + Text(datagram);
                               if (datagram.size() > 8) newestChunk = datagram[9];
                           }};
    SteadyTime now{1h};
    std::vector<uint8_t> stream;
};

TEST_F(VexaUdpSessionTest, SpeaksTheRelaysFormat) {
    session.Start(now);
    session.Tick(now);
    EXPECT_EQ(Sent(), "00 00 00 00 00 00 00 00 00 01 00 00");
    session.Send(Hex("5F 01 AA"), now);  // waits for the relay
    Tick(950ms);
    EXPECT_EQ(Sent(), "");
    Tick(50ms);
    EXPECT_EQ(Sent(), "00 00 00 00 00 00 00 00 00 01 00 00");

    Receive("12 34 00 01 00 00 00 00");
    EXPECT_EQ(session.Status().state, ConnectionState::Connected);
    EXPECT_EQ(Sent(), "12 34 00 00 00 00 00 00 00 02 00 03 5F 01 AA");

    session.SendUnreliable(Hex("64 00"), now);
    EXPECT_EQ(Sent(), "12 34 00 00 00 00 00 00 00 00 00 02 64 00");

    // Chunk 2 before chunk 1, then both in one datagram.
    Receive("12 34 00 02 80 00 00 00 00 02 00 02 C3 00");
    EXPECT_EQ(Text(stream), "");
    Receive("12 34 00 02 80 00 00 00 00 02 00 02 C3 00 00 01 00 00");
    EXPECT_EQ(Text(stream), "C3 00");
    Tick(150ms);
    EXPECT_EQ(Sent(), "12 34 00 02 80 00 00 00") << "acknowledged without anything to say";
}

TEST_F(VexaUdpSessionTest, RefusesARelayThatMakesNoSense) {
    const struct {
        const char* answer;
        ConnectionErrors error;
    } answers[] = {
        {"00 00 00 01 00 00 00 00", ConnectionErrors::FirstTokenWasBlank},
        {"12 34 00 01 00 00 00 01", ConnectionErrors::HandshakeFailure},
        {"12 34 00 00 00 00 00 00", ConnectionErrors::ServerDisconnected},
        {"12 34 00 02 00 00 00 00", ConnectionErrors::ErrorWithTheirSeq},
    };
    for (const auto& [answer, error] : answers) {
        session.Start(now);
        Receive(answer);
        EXPECT_EQ(session.Status().state, ConnectionState::NotConnected) << answer;
        EXPECT_EQ(session.Status().error, error) << answer;
    }

    Connect();
    // Forged datagrams are ignored: anybody can write the relay's address on one.
    for (const char* forged : {"43 21 00 00 00 00 00 00", "12", "12 34 00 00 00 00 00"}) {
        Receive(forged);
        EXPECT_EQ(session.Status().state, ConnectionState::Connected) << forged;
    }
    Receive("12 34 00 00 00 00 00 00");
    EXPECT_EQ(session.Status().error, ConnectionErrors::ServerDisconnected);
    session.OnError(ConnectionErrors::ErrorReading);
    EXPECT_EQ(session.Status().error, ConnectionErrors::ServerDisconnected) << "came first";
}

TEST_F(VexaUdpSessionTest, NoticesASilentRelay) {
    session.Start(now);
    Tick(8s);
    EXPECT_EQ(session.Status().state, ConnectionState::Connecting);
    Tick(50ms);
    EXPECT_EQ(session.Status().error, ConnectionErrors::CouldNotConnect);

    // A silent relay is noticed also while the game sends its own datagrams all the time.
    Connect();
    const SteadyTime start = now;
    while (session.Status().state == ConnectionState::Connected && now - start < 20s) {
        session.SendUnreliable(Hex("64 00"), now);
        Tick(50ms);
    }
    EXPECT_EQ(session.Status().error, ConnectionErrors::TimedOut);
    EXPECT_LE(now - start, 9s + 100ms);
}

// Sending fails for a moment when a phone goes from one network to another.
TEST_F(VexaUdpSessionTest, BearsANetworkThatIsAwayForAMoment) {
    Connect();
    isAway = true;
    session.Send(Hex("AA"), now);
    Tick(200ms);
    isAway = false;
    EXPECT_EQ(session.Status().state, ConnectionState::Connected);
    Tick(100ms);
    EXPECT_EQ(Sent(), "12 34 00 00 00 00 00 00 00 02 00 01 AA");
    isAway = true;
    Tick(9s);
    EXPECT_EQ(session.Status().error, ConnectionErrors::TimedOut);
}

TEST_F(VexaUdpSessionTest, NoticesAGapThatNobodyFills) {
    Connect();
    Receive("12 34 00 01 00 00 00 00 00 02 00 01 AA");
    const SteadyTime start = now;
    while (session.Status().state == ConnectionState::Connected && now - start < 20s) {
        Tick(50ms);
        Acknowledge(newestChunk);
    }
    EXPECT_EQ(session.Status().error, ConnectionErrors::TimedOut);
    EXPECT_GT(now - start, 8s);
}

TEST_F(VexaUdpSessionTest, EndsWithItsLastNumber) {
    Connect();
    for (int id = 2; id <= 65535; ++id) {
        session.Send(Hex("AA"), now);
        Acknowledge(id);
    }
    EXPECT_EQ(session.Status().state, ConnectionState::Connected);
    session.Send(Hex("AA"), now);
    EXPECT_EQ(session.Status().error, ConnectionErrors::UnexpectedInternalState);
}

TEST_F(VexaUdpSessionTest, RefusesWhatNoDatagramCanCarry) {
    Connect();
    session.SendUnreliable(std::vector<uint8_t>(8988), now);
    EXPECT_EQ(session.Status().state, ConnectionState::Connected);
    session.SendUnreliable(std::vector<uint8_t>(8989), now);
    EXPECT_EQ(session.Status().error, ConnectionErrors::SendPayloadTooBig);
}

// A client and a relay with a network in between.
struct UdpPair {
    explicit UdpPair(unsigned seed, const LinkFaults& faults)
        : toRelay(seed, faults,
                  [this](auto datagram) { relay.Receive(BufferIO(datagram), now, atRelay); }),
          toClient(seed + 1, faults,
                   [this](auto datagram) { client.Receive(BufferIO(datagram), now, atClient); }) {
        client.Start(now);
    }

    void Step() {
        now += 1ms;
        toRelay.Deliver(now);
        toClient.Deliver(now);
        if (++steps % 50 == 0) client.Tick(now);
        if (steps % 50 == 25) relay.Tick(now);
    }

    SteadyTime now{1h};
    int steps = 0;
    VexaUdpClientSettings settings{HostAndPort{}};
    std::vector<uint8_t> atRelay;
    std::vector<uint8_t> atClient;
    VexaUdpSession client{settings, [this](auto datagram) { toRelay.Send(datagram, now); }};
    UdpRelaySession relay{0x1234, [this](auto datagram) { toClient.Send(datagram, now); }};
    SimulatedLink toRelay;
    SimulatedLink toClient;
};

std::vector<uint8_t> RandomBytes(std::mt19937& random, size_t size) {
    std::vector<uint8_t> bytes(size);
    std::generate(bytes.begin(), bytes.end(), std::ref(random));
    return bytes;
}

TEST(UdpPair, DeliversTheExactStreamOverABadNetwork) {
    const LinkFaults bad{
        .delay = 100ms, .jitter = 50ms, .loss = 0.1, .duplicated = 0.1, .truncated = 0.05};
    for (unsigned seed = 0; seed < 5; ++seed) {
        UdpPair pair(seed, bad);
        std::mt19937 random(seed);
        std::vector<uint8_t> fromClient, fromRelay;
        const auto say = [&](auto& side, std::vector<uint8_t>& said) {
            // Sends are mostly small, now and then more than can be under way at a time.
            const auto bytes = RandomBytes(random, random() % (random() % 50 == 0 ? 60'000 : 60));
            said.insert(said.end(), bytes.begin(), bytes.end());
            side.Send(bytes, pair.now);
        };
        for (int step = 0; step < 120'000; ++step) {
            if (step < 60'000 && step % 67 == 0) say(pair.client, fromClient);
            if (step < 60'000 && step % 67 == 33) say(pair.relay, fromRelay);
            pair.Step();
        }
        EXPECT_EQ(pair.client.Status().state, ConnectionState::Connected)
            << seed << ' ' << NameOf(pair.client.Status().error);
        EXPECT_TRUE(pair.atRelay == fromClient) << pair.atRelay.size() << '/' << fromClient.size();
        EXPECT_TRUE(pair.atClient == fromRelay) << pair.atClient.size() << '/' << fromRelay.size();
    }
}

// How long small messages take, fifteen a second, in milliseconds from the fastest to the slowest.
std::vector<int> Latencies(const LinkFaults& faults, int messages, bool toClient) {
    UdpPair pair(1, faults);
    for (int i = 0; i < 5000; ++i) pair.Step();
    const std::vector<uint8_t>& arrived = toClient ? pair.atClient : pair.atRelay;
    const std::vector<uint8_t> message(10);

    std::vector<SteadyTime> sent;
    std::vector<int> latencies;
    const auto count = static_cast<size_t>(messages);
    for (int step = 0; latencies.size() < count && step < messages * 67 + 60'000; ++step) {
        if (step % 67 == 0 && sent.size() < count) {
            sent.push_back(pair.now);
            toClient ? pair.relay.Send(message, pair.now) : pair.client.Send(message, pair.now);
        }
        pair.Step();
        while (latencies.size() < arrived.size() / message.size()) {
            latencies.push_back(static_cast<int>((pair.now - sent[latencies.size()]) / 1ms));
        }
    }
    EXPECT_EQ(latencies.size(), count);
    std::sort(latencies.begin(), latencies.end());
    return latencies;
}

TEST(UdpPair, KeepsMessagesFastThroughLoss) {
    for (const bool toClient : {false, true}) {
        const std::vector<int> lossy = Latencies({.delay = 50ms, .loss = 0.1}, 20'000, toClient);
        EXPECT_LE(lossy[19'800], 350);
        EXPECT_LE(lossy[19'980], 500);
        EXPECT_EQ(Latencies({.delay = 50ms}, 500, toClient).back(), 50) << "nothing added";
    }
}

}  // namespace
}  // namespace grindle
