#include "net/match/transport/vexa_sync_tcp_client.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <thread>

#include "foundation/core/errors.h"
#include "support/tcp_echo_server.h"
#include "support/tls_front.h"
#include "support/wait_until.h"

namespace grindle {
namespace {

using namespace std::chrono_literals;

bool WaitForEnd(const VexaSyncTcpClient& client) {
    return WaitUntil([&] { return client.State() == ConnectionState::NotConnected; });
}

void Read(VexaSyncTcpClient& client, std::vector<uint8_t>& into) {
    client.ReadUsing([&](BufferIO& unread) {
        into.insert(into.end(), unread.Unread().begin(), unread.Unread().end());
        return unread.Available();
    });
}

// Connects, sends more than fits into a socket's buffers, gets it back; twice.
void ExpectEcho(const VexaTcpClientSettings& settings) {
    VexaSyncTcpClient client(settings);
    for (int connection = 0; connection < 2; ++connection) {
        client.Connect();
        EXPECT_THROW(client.Connect(), Error);
        EXPECT_TRUE(WaitUntil([&] { return client.State() == ConnectionState::Connected; }));
        std::vector<uint8_t> sent, echoed;
        for (size_t size = 1; size < 1'000'000; size *= 3) {
            const std::vector<uint8_t> message(size, static_cast<uint8_t>(size));
            sent.insert(sent.end(), message.begin(), message.end());
            client.Send(message);
        }
        EXPECT_TRUE(WaitUntil([&] {
            Read(client, echoed);
            return echoed.size() >= sent.size();
        }));
        EXPECT_TRUE(echoed == sent);
        client.Close();
        EXPECT_EQ(client.DisconnectedError(), ConnectionErrors::None)
            << client.DisconnectedException();
    }
}

TEST(VexaSyncTcpClient, CarriesAStreamPlainAndInsideTls) {
    const TcpEchoServer relay;
    ExpectEcho(VexaTcpClientSettings({"127.0.0.1", relay.Port()}));

    const TlsFront front(relay.Port());
    setenv("SSL_CERT_FILE", front.CertificateFile().c_str(), 1);
    ExpectEcho(VexaTcpClientSettings({"localhost", front.Port()}, true));
    unsetenv("SSL_CERT_FILE");
}

TEST(VexaSyncTcpClient, UsesTlsAtItsPortUnlessToldOtherwise) {
    EXPECT_TRUE(VexaTcpClientSettings({"relay.example", 443}).useSsl);
    EXPECT_FALSE(VexaTcpClientSettings({"relay.example", 9000}).useSsl);
    EXPECT_FALSE(VexaTcpClientSettings({"relay.example", 443}, false).useSsl);
}

TEST(VexaSyncTcpClient, SaysWhyItLostTheConnection) {
    const TcpEchoServer relay;
    const TlsFront stranger(relay.Port());
    const TcpListener silent;
    const TcpListener deserted(0, TcpListener::Closed);
    const struct {
        int port;
        bool ssl;
        ConnectionErrors error;
    } cases[] = {
        {deserted.Port(), false, ConnectionErrors::CouldNotConnect},
        {stranger.Port(), true, ConnectionErrors::SSL_Failure},
        {silent.Port(), true, ConnectionErrors::TimedOut},
        {silent.Port(), false, ConnectionErrors::TimedOut},
    };
    for (const auto& [port, ssl, error] : cases) {
        VexaTcpClientSettings settings({"127.0.0.1", port}, ssl);
        if (port == silent.Port()) settings.timeOut = 200ms;
        if (port == deserted.Port()) settings.connectRetry = {};
        VexaSyncTcpClient client(settings);
        client.Connect();
        EXPECT_TRUE(WaitForEnd(client));
        EXPECT_EQ(client.DisconnectedError(), error) << client.DisconnectedException();
    }
}

// As after a change of the device's network.
TEST(VexaSyncTcpClient, FindsARelayThatIsBackInTime) {
    const TcpListener relay(0, TcpListener::Closed);
    VexaTcpClientSettings settings({"127.0.0.1", relay.Port()});
    settings.connectRetry = 50ms;
    VexaSyncTcpClient client(settings);
    client.Connect();
    std::this_thread::sleep_for(120ms);
    EXPECT_EQ(client.State(), ConnectionState::Connecting);
    relay.Open();
    EXPECT_TRUE(WaitUntil([&] { return client.State() == ConnectionState::Connected; }));

    const TcpListener deserted(0, TcpListener::Closed);
    settings.port = deserted.Port();
    settings.connectRetry = settings.timeOut / 2;
    VexaSyncTcpClient other(settings);
    other.Connect();
    std::this_thread::sleep_for(50ms);  // by now it waits for its second attempt
    const SteadyTime start = SteadyTime::clock::now();
    other.Close();
    other.Connect();  // waits for the thread of the first attempt
    EXPECT_LT(SteadyTime::clock::now() - start, settings.connectRetry / 2);
}

TEST(VexaSyncTcpClient, KeepsTheLastWordsOfARelayThatHangsUp) {
    const TcpListener relay;
    VexaTcpClientSettings settings({"127.0.0.1", relay.Port()});
    settings.timeOut = 500ms;
    VexaSyncTcpClient client(settings);
    client.Connect();
    EXPECT_TRUE(relay.WaitForSomebody(SocketWaiter(std::stop_token())));
    TcpStream(relay.Accept()).Write(std::vector<uint8_t>{1, 2, 3});

    std::vector<uint8_t> words;
    EXPECT_TRUE(WaitUntil([&] {
        Read(client, words);
        return !words.empty();
    }));
    EXPECT_EQ(client.State(), ConnectionState::Connected);
    EXPECT_TRUE(WaitForEnd(client));
    EXPECT_EQ(client.DisconnectedError(), ConnectionErrors::TimedOut);
}

TEST(VexaSyncTcpClient, NeverWaitsForARelayThatTakesNothing) {
    const TcpListener relay;
    const VexaTcpClientSettings settings({"127.0.0.1", relay.Port()});
    VexaSyncTcpClient client(settings);
    client.Connect();
    EXPECT_TRUE(WaitUntil([&] { return client.State() == ConnectionState::Connected; }));
    const SteadyTime start = SteadyTime::clock::now();
    for (int i = 0; i < 20; ++i) client.Send(std::vector<uint8_t>(1'000'000));
    EXPECT_LT(SteadyTime::clock::now() - start, settings.timeOut);
}

}  // namespace
}  // namespace grindle
