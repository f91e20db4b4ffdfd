/*
 * Runs the HTTP client against a small server on the loopback address, which answers from a thread
 * of its own. The fixture's Send starts an exchange, polls it until it has finished and returns
 * the reply. Failures are expected as error text in that reply, beside whatever status and body
 * had arrived, and not as exceptions. The server is declared before the client, so the client goes
 * first when a test ends.
 */
#include "foundation/http/http_client.h"

#include <gtest/gtest.h>

#include <array>
#include <chrono>
#include <cstdlib>

#include "foundation/bytes/gzip.h"
#include "foundation/threads/thread.h"
#include "support/tcp_listener.h"
#include "support/tls_front.h"
#include "support/web_text.h"

namespace grindle {
namespace {

using namespace std::chrono_literals;

// Answers one request after the other: "/echo" with the request itself, the others with what a
// client may meet.
class WebServer {
  public:
    int Port() const { return listener_.Port(); }
    std::string Url(const char* path) const {
        return "http://127.0.0.1:" + std::to_string(Port()) + path;
    }

  private:
    static std::string Answer(const std::string& request) {
        const std::string path = PathOf(request);
        if (path.starts_with("/moved")) return WebReply("302 Found\r\nLocation: /echo", "");
        if (path.starts_with("/file"))
            return WebReply("302 Found\r\nLocation: file:///etc/hosts", "");
        if (path.starts_with("/missing")) return WebReply("404 Not Found", "gone");
        if (path.starts_with("/zipped")) {
            const std::vector<uint8_t> zipped = Gzip(std::vector<uint8_t>(5, 'x'));
            return WebReply("200 OK\r\nContent-Encoding: gzip", {zipped.begin(), zipped.end()});
        }
        // Promises 99 bytes and sends 4. The connection then closes, so the client has to notice
        // that the body is short.
        if (path.starts_with("/cut")) return "HTTP/1.1 200 OK\r\nContent-Length: 99\r\n\r\nhalf";
        return WebReply("200 OK", request);
    }

    void Run(const std::stop_token& stop) {
        const SocketWaiter waiter(stop);
        // Connections are served one at a time, and one gets a single answer before client goes
        // out of scope at the end of the round.
        while (listener_.WaitForSomebody(waiter)) {
            TcpStream client(listener_.Accept());
            std::string request;
            std::array<uint8_t, 4096> bytes;
            // The deadline is set once, before the loop, so a request that trickles in cannot
            // extend it with each piece.
            const SteadyTime soon = SteadyTime::clock::now() + 10s;
            while (!IsCompleteRequest(request) && !client.Ended() &&
                   waiter.Wait(client.Socket(), SocketWaiter::CanRead, soon) != 0) {
                request.append(reinterpret_cast<char*>(bytes.data()), client.Read(bytes));
            }
            const std::string answer = Answer(request);
            client.Write({reinterpret_cast<const uint8_t*>(answer.data()), answer.size()});
        }
    }

    TcpListener listener_;
    // Declared last: the thread uses listener_ at once, so the listener must be built before it
    // and destroyed after it.
    Thread thread_{[this](const std::stop_token& stop) { Run(stop); }};
};

class HttpClientTest : public testing::Test {
  protected:
    HttpReply Send(HttpRequest request) {
        const auto exchange = client->Send(std::move(request));
        // Gives up after 1000 rounds of 10 ms, about ten seconds, so a hanging exchange fails the
        // test instead of blocking it.
        for (int i = 0; i < 1000 && !exchange->Finished(); ++i) std::this_thread::sleep_for(10ms);
        EXPECT_TRUE(exchange->Finished());
        return exchange->Reply();
    }

    WebServer server;
    std::unique_ptr<HttpClient> client = MakeHttpClient();
};

TEST_F(HttpClientTest, GetsAndPosts) {
    const HttpReply got = Send({.url = server.Url("/echo"), .headers = {"X-Ticket: 7"}});
    EXPECT_EQ(got.status, 200);
    EXPECT_EQ(got.error, "");
    EXPECT_TRUE(got.Text().starts_with("GET /echo HTTP/1.1\r\n")) << got.Text();
    EXPECT_NE(got.Text().find("X-Ticket: 7\r\n"), std::string::npos) << got.Text();

    // No method is named: having a body is what makes it a POST. The zero byte in the middle shows
    // that the body is sent by its size and does not end at the zero.
    const HttpReply posted =
        Send({.url = server.Url("/echo"), .body = std::vector<uint8_t>{'a', 0, 'b'}});
    EXPECT_TRUE(posted.Text().starts_with("POST /echo HTTP/1.1\r\n")) << posted.Text();
    // The length 7 is given because the literal holds a zero: four bytes of blank line and three
    // of body.
    EXPECT_TRUE(posted.Text().ends_with(std::string_view("\r\n\r\na\0b", 7))) << posted.Text();
}

TEST_F(HttpClientTest, WhatGoesWrongIsInTheReply) {
    // A 404 is a complete reply and so no failure. The status stays 0 where no response was
    // received, as with a bad address or a header that contains a line break. Where one was
    // received the status is kept: the cut reply has 200, its four bytes and an error, and the
    // refused redirect to a file keeps its 302. A reply over maxReplySize yields no body.
    const struct {
        HttpRequest request;
        int64_t status;
        const char* body;
        bool fails;
    } cases[] = {
        {{.url = server.Url("/missing")}, 404, "gone", false},
        {{.url = server.Url("/cut")}, 200, "half", true},
        {{.url = server.Url("/echo"), .maxReplySize = 10}, 200, "", true},
        {{.url = server.Url("/file")}, 302, "", true},
        {{.url = "file:///etc/hosts"}, 0, "", true},
        {{.url = "nonsense"}, 0, "", true},
        {{.url = "http://127.0.0.1:1/"}, 0, "", true},
        {{.url = server.Url("/echo"), .headers = {"A: 1\r\nB: 2"}}, 0, "", true},
    };
    for (const auto& [request, status, body, fails] : cases) {
        const HttpReply reply = Send(request);
        EXPECT_EQ(reply.status, status) << request.url << ": " << reply.error;
        EXPECT_EQ(reply.Text(), body) << request.url;
        EXPECT_EQ(!reply.error.empty(), fails) << request.url << ": " << reply.error;
    }
    EXPECT_EQ(Send({.url = server.Url("/moved")}).status, 200);
}

TEST_F(HttpClientTest, UnpacksWhatIsCompressedUnlessToldOtherwise) {
    EXPECT_EQ(Send({.url = server.Url("/zipped")}).Text(), "xxxxx");
    // With keepsEncoding the gzip bytes arrive as they were sent, so the test unpacks them itself.
    const HttpReply kept = Send({.url = server.Url("/zipped"), .keepsEncoding = true});
    EXPECT_EQ(Gunzip(kept.body, 5).size(), 5U);
}

TEST_F(HttpClientTest, TrustsWhomTheSocketsTrust) {
    const TlsFront front(server.Port());
    const std::string url = "https://localhost:" + std::to_string(front.Port()) + "/echo";
    EXPECT_NE(Send({.url = url}).error, "");
    // The client that has just refused the certificate must accept it now, so it may not hold on
    // to what it trusted at its first request. The variable is process-wide and is removed again
    // for the other tests.
    setenv("SSL_CERT_FILE", front.CertificateFile().c_str(), 1);
    const HttpReply reply = Send({.url = url});
    EXPECT_EQ(reply.status, 200) << reply.error;
    unsetenv("SSL_CERT_FILE");
}

TEST_F(HttpClientTest, RequestsThatAreUnderWayFailWhenItEnds) {
    const TcpListener silent;
    const auto exchange =
        client->Send({.url = "http://127.0.0.1:" + std::to_string(silent.Port()) + "/"});
    // The listener never answers, so only the end of the client can finish this exchange. The
    // exchange itself is still held here and must stay readable afterwards.
    client.reset();
    EXPECT_TRUE(exchange->Finished());
    EXPECT_NE(exchange->Reply().error, "");
}

}  // namespace
}  // namespace grindle
