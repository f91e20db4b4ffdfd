#pragma once

#include <array>
#include <list>
#include <optional>
#include <string>
#include <vector>

#include "foundation/core/errors.h"
#include "foundation/sockets/socket_error.h"
#include "peers/test_peer.h"
#include "support/tcp_listener.h"
#include "support/web_text.h"

namespace grindle {

// One client of the test peer over TCP. What he does not take at once waits here.
struct TcpClient {
    explicit TcpClient(FileDescriptor socket) : stream(std::move(socket)) {}

    // False once he has hung up.
    template <class OnBytes>
    bool Work(const OnBytes& onBytes) {
        try {
            std::array<uint8_t, 4096> bytes;
            while (const size_t count = stream.Read(bytes)) onBytes(std::span(bytes).first(count));
            outgoing.erase(outgoing.begin(), outgoing.begin() + stream.Write(outgoing));
            return !stream.Ended();
        } catch (const SocketError&) {
            return false;
        }
    }

    TcpStream stream;
    std::vector<uint8_t> outgoing;
};

// Lets players reach the relay over TCP.
class TcpFront {
  public:
    explicit TcpFront(TestPeer& peer) : peer_(peer) {}
    int Port() const { return listener_.Port(); }

    void Work() {
        while (FileDescriptor socket = listener_.Accept()) {
            Connection& added = connections_.emplace_back(std::move(socket));
            added.line->send = [client = added.client](std::span<const uint8_t> bytes) {
                client->outgoing.insert(client->outgoing.end(), bytes.begin(), bytes.end());
            };
        }
        connections_.remove_if([this](const Connection& connection) {
            return !connection.client->Work(
                [&](std::span<const uint8_t> bytes) { peer_.Receive(connection.line, bytes); });
        });
    }

  private:
    struct Connection {
        explicit Connection(FileDescriptor socket)
            : client(std::make_shared<TcpClient>(std::move(socket))) {}
        std::shared_ptr<TcpClient> client;
        RelayLinePtr line = std::make_shared<RelayLine>();
    };

    TestPeer& peer_;
    TcpListener listener_;
    std::list<Connection> connections_;
};

// Lets players ask for matches over HTTP.
class HttpFront {
  public:
    HttpFront(TestPeer& peer, int port) : peer_(peer), listener_(port) {}
    int Port() const { return listener_.Port(); }

    void Work() {
        while (FileDescriptor socket = listener_.Accept()) calls_.emplace_back(std::move(socket));
        calls_.remove_if([this](Call& call) {
            const bool isThere = call.client.Work([&](std::span<const uint8_t> bytes) {
                call.request.append(bytes.begin(), bytes.end());
            });
            if (!isThere || (call.answered && call.client.outgoing.empty())) return true;
            if (!call.answered && IsCompleteRequest(call.request)) {
                call.answered = true;
                const std::string answer = Answer(call.request);
                call.client.outgoing.assign(answer.begin(), answer.end());
            }
            return false;
        });
    }

  private:
    struct Call {
        explicit Call(FileDescriptor socket) : client(std::move(socket)) {}
        TcpClient client;
        std::string request;
        bool answered = false;
    };

    std::string Answer(const std::string& request) {
        try {
            const std::string body = request.substr(request.find("\r\n\r\n") + 4);
            const auto answer = peer_.Answer(PathOf(request), body);
            return answer ? WebReply("200 OK", *answer) : WebReply("404 Not Found", "");
        } catch (const Error& error) {
            return WebReply("400 Bad Request", error.what());
        }
    }

    TestPeer& peer_;
    TcpListener listener_;
    std::list<Call> calls_;
};

}  // namespace grindle
