#pragma once

#include <chrono>
#include <cstdint>
#include <mutex>
#include <span>
#include <string>
#include <vector>

#include "foundation/sockets/tcp_stream.h"
#include "foundation/threads/thread.h"

namespace grindle {

// A connection over TCP, plain or inside TLS, with a thread of its own, which connects and then
// reads. What the owner sends leaves at once, on his thread, as far as there is room. It lasts as
// long as the object, or ends earlier; a new attempt is a new object.
class TcpConnection {
  public:
    enum class State { Connecting, Connected, Closed };
    // What a connection was lost by.
    enum class Failure { Connecting, Securing, Reading, Writing, TimedOut, PeerLeft };

    // The user of a connection. Called on the connection's thread, and never inside its lock.
    class Listener {
      public:
        virtual ~Listener() = default;
        // The host has answered; inside TLS the two now agree on their secrets.
        virtual void OnAnswered() {}
        // Called once without bytes, when the connection stands, then with each part that arrives.
        // Says whether more must follow soon, or silence is fine. An Error ends the connection.
        virtual bool OnBytes(std::span<const uint8_t> bytes) = 0;
        // Called once at most, and not when the owner closes the connection. When his sending
        // fails, it is called on his thread.
        virtual void OnLost(Failure failure, const std::string& reason) = 0;
    };

    struct Settings {
        std::string host;
        int port = 0;
        bool useTls = false;
        std::chrono::milliseconds connectTimeOut{};  // and as long again for TLS
        std::chrono::milliseconds connectRetry{};    // after a refusal, within that time; 0: never
        std::chrono::milliseconds readTimeOut{};     // while more has to follow
        std::chrono::milliseconds writeTimeOut{};    // in which the other side takes nothing
        // Whether a peer who hangs up has left; else he counts as silent, and can still be read.
        bool endsWithPeer = true;
    };

    struct Traffic {
        int received = 0;
        int sent = 0;
    };

    // Begins to connect. The listener outlives the connection.
    TcpConnection(Settings settings, Listener& listener);

    State GetState() const;
    Traffic GetTraffic() const;
    // Sending never waits, and does nothing unless the connection stands.
    void Send(std::span<const uint8_t> bytes);
    void Close();

  private:
    void Run(const std::stop_token& stop);
    TcpStream Open(const SocketWaiter& waiter, Failure& stage);
    TcpStream Connect(const SocketWaiter& waiter) const;
    bool Receive();
    void Lose(Failure failure, const std::string& reason);

    // Both are called under the lock.
    void WriteOutgoing();
    void CheckTimeOut() const;

    const Settings settings_;
    Listener& listener_;
    bool moreMustFollow_ = false;  // only the thread uses it
    SteadyTime lastReceived_;      // likewise

    mutable std::mutex mutex_;  // over everything down to the thread; the last lock that one takes
    State state_ = State::Connecting;
    TcpStream stream_;
    std::vector<uint8_t> outgoing_;  // bytes that found no room yet
    SteadyTime lastWritten_;
    Traffic traffic_;

    Thread thread_;
};

}  // namespace grindle
