/*
 * Runs a TCP stream against small servers on this machine: plain echo, failed connections, TLS
 * with a right and a wrong host name, and a stop during the handshake. Each wait goes through a
 * SocketWaiter, which carries the stop token, and has a deadline made by In. Echo sends a text and
 * gathers what comes back.
 */
#include "foundation/sockets/tcp_stream.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <optional>
#include <string>

#include "foundation/sockets/socket_error.h"
#include "support/tcp_echo_server.h"
#include "support/tls_front.h"

namespace grindle {
namespace {

using namespace std::chrono_literals;

SteadyTime In(std::chrono::milliseconds time) {
    return SteadyTime::clock::now() + time;
}

std::string Echo(TcpStream& stream, const SocketWaiter& waiter, std::string_view text) {
    stream.Write({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
    std::string answer;
    // The answer may arrive in pieces, so reading goes on until it is as long as the text or a
    // wait returns 0.
    while (answer.size() < text.size() &&
           waiter.Wait(stream.Socket(), SocketWaiter::CanRead, In(10s)) != 0) {
        std::array<uint8_t, 4096> bytes;
        answer.append(reinterpret_cast<char*>(bytes.data()), stream.Read(bytes));
    }
    return answer;
}

struct TcpStreamTest : testing::Test {
    TcpEchoServer server;
    SocketWaiter waiter{std::stop_token()};
};

TEST_F(TcpStreamTest, CarriesBytesBothWays) {
    TcpStream stream = TcpStream::Connect("127.0.0.1", server.Port(), waiter, In(10s));
    EXPECT_EQ(Echo(stream, waiter, "hello"), "hello");
}

TEST_F(TcpStreamTest, SaysWhyItCannotConnect) {
    const TcpListener deserted(0, TcpListener::Closed);
    EXPECT_THROW(TcpStream::Connect("127.0.0.1", deserted.Port(), waiter, In(10s)), SocketError);
    EXPECT_THROW(TcpStream::Connect("no-such-host.invalid", 80, waiter, In(0s)), SocketError)
        << "whether the time or the answer comes first";
}

TEST_F(TcpStreamTest, TrustsOnlyTheHostThatWasAskedFor) {
    const TlsFront front(server.Port());
    const auto connect = [&](const char* host) {
        TcpStream stream = TcpStream::Connect("127.0.0.1", front.Port(), waiter, In(10s));
        stream.StartTls(host, waiter, In(10s));
        return stream;
    };
    // The certificate is not yet among the trusted ones, so even the right name does not help.
    EXPECT_THROW(connect("localhost"), SocketError) << "signed by a stranger";

    // OpenSSL takes its trusted certificates from this variable. It counts for the whole process,
    // so it is unset at the end.
    setenv("SSL_CERT_FILE", front.CertificateFile().c_str(), 1);
    TcpStream stream = connect("localhost");
    EXPECT_EQ(Echo(stream, waiter, "secret"), "secret");
    EXPECT_THROW(connect("relay.example"), SocketError);
    // The stream really is connected to this address, but the certificate has to match the name
    // given to StartTls.
    EXPECT_THROW(connect("127.0.0.1"), SocketError);
    unsetenv("SSL_CERT_FILE");
}

TEST_F(TcpStreamTest, GivesUpOnASilentServerWhenTheThreadShallStop) {
    const TcpListener silent;
    std::stop_source stop;
    const SocketWaiter stoppable(stop.get_token());
    const Thread stopper([&](const std::stop_token&) {
        std::this_thread::sleep_for(20ms);
        stop.request_stop();
    });
    TcpStream stream = TcpStream::Connect("127.0.0.1", silent.Port(), stoppable, In(10s));
    const SteadyTime start = In(0s);
    EXPECT_THROW(stream.StartTls("localhost", stoppable, In(10s)), SocketTimeOut);
    // Well below the 10 s deadline, so it was the stop request that ended the wait.
    EXPECT_LT(In(0s) - start, 5s);
}

}  // namespace
}  // namespace grindle
