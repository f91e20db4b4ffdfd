/*
 * Runs a VexaUdpSession on a UDP socket. Connect starts the session, opens the socket and then
 * starts a thread; its loop in Run hands datagrams to the session and ticks it, and stream bytes
 * go to the direct callback and the queue for the owner to read. Sends from the owner enter the
 * same session, so mutex_ guards each call into it. The session is passive: without the regular
 * Tick nothing would be sent again, kept alive or timed out.
 */
#include "net/match/transport/vexa_udp_client.h"

#include "foundation/core/errors.h"
#include "foundation/sockets/socket_error.h"
#include "foundation/sockets/socket_waiter.h"

namespace grindle {
namespace {

// No UDP datagram is larger than this, so none is cut short on receipt.
constexpr size_t kMaxReceiveNumBytes = 65536;
constexpr std::chrono::milliseconds kRound{50};

SteadyTime Now() {
    return SystemClock().SteadyNow();
}

SocketAddress EndPoint(const TransportSettings& settings) {
    const auto address = SocketAddress::Parse(settings.host, settings.port);
    if (!address) throw ArgumentError("Not a numeric address: " + settings.host);
    return *address;
}

}  // namespace

// The members are built in their declared order: endPoint_ reads settings_, as the parameter has
// been moved from by then, and the sending lambda uses socket_, which is declared ahead of
// session_. The lambda runs inside session calls, so the lock is already held when it sends.
VexaUdpClient::VexaUdpClient(VexaUdpClientSettings settings)
    : settings_(std::move(settings)),
      endPoint_(EndPoint(settings_)),
      session_(settings_, [this](auto datagram) { socket_.Send(endPoint_, datagram); }),
      receiveBuffer_(std::make_shared<BufferIO::Storage>(kMaxReceiveNumBytes)) {}

void VexaUdpClient::Connect() {
    if (State() != ConnectionState::NotConnected) throw Error("Already connected / connecting.");
    settings_.Log("Connecting UDP: " + settings_.host + ":" + std::to_string(settings_.port));
    thread_ = {};  // that of an earlier connection may still be on its way out
    received_->Clear();
    {
        const std::lock_guard lock(mutex_);
        session_.Start(Now());
        try {
            socket_ = UdpSocket::ForPeersLike(endPoint_);
        } catch (const SocketError& error) {
            // Calls the session directly because mutex_ is already held here, and this class's own
            // OnError would lock it a second time. No thread is started in this case.
            return session_.OnError(ConnectionErrors::CouldNotConnect, error.what());
        }
    }
    thread_ = Thread([this](const std::stop_token& stop) { Run(stop); });
}

void VexaUdpClient::Close() {
    {
        const std::lock_guard lock(mutex_);
        session_.Close();
    }
    // Only asks the thread to end and does not wait for it; the socket is released at the end of
    // Run.
    thread_.RequestStop();
    settings_.Log("Closed");
}

void VexaUdpClient::Run(const std::stop_token& stop) {
    try {
        const SocketWaiter waiter(stop);
        // The first round is due at once, so the opening chunk does not wait for 50 ms.
        SteadyTime nextRound = Now();
        while (!stop.stop_requested() && State() != ConnectionState::NotConnected) {
            if (waiter.Wait(socket_.Descriptor(), SocketWaiter::CanRead, nextRound)) Receive();
            // Traffic can wake the loop many times within a round, but Tick runs only once the
            // round is over. The next one is counted from the end of this Tick, so a late round is
            // not followed by a burst of others.
            if (Now() < nextRound) continue;
            const std::lock_guard lock(mutex_);
            session_.Tick(Now());
            nextRound = Now() + kRound;
        }
    } catch (const SocketError& error) {
        OnError(ConnectionErrors::ErrorReading, error.what());
    } catch (const std::exception& error) {
        // An exception from the direct callback ends up here too, and ends the loop.
        OnError(ConnectionErrors::ErrorKeepAlive, error.what());
    }
    const std::lock_guard lock(mutex_);
    // Needs the lock because a send on the owner's thread may be using the socket.
    socket_ = {};
}

void VexaUdpClient::Receive() {
    const auto received = socket_.Receive(*receiveBuffer_);
    if (!received) return;
    if (received->sender != endPoint_) {
        return settings_.Log("Received from a random address, ignoring.");
    }
    BufferIO datagram(receiveBuffer_);
    datagram.SetRange(0, static_cast<int>(received->size));
    newBytes_.clear();
    {
        const std::lock_guard lock(mutex_);
        session_.Receive(datagram, Now(), newBytes_);
    }
    if (newBytes_.empty()) return;
    // Runs without the lock, so a callback can call Send or GetStatus without blocking on itself.
    if (settings_.directReadCallback) settings_.directReadCallback(newBytes_);
    if (!received_->Append(newBytes_)) OnError(ConnectionErrors::ErrorReading, "nobody reads");
}

void VexaUdpClient::OnError(ConnectionErrors error, const std::string& exception) {
    const std::lock_guard lock(mutex_);
    session_.OnError(error, exception);
}

ConnectionStatus VexaUdpClient::GetStatus() const {
    const std::lock_guard lock(mutex_);
    return session_.Status();
}

void VexaUdpClient::Send(std::span<const uint8_t> bytes) {
    const std::lock_guard lock(mutex_);
    session_.Send(bytes, Now());
}

void VexaUdpClient::SendUnreliable(std::span<const uint8_t> bytes) {
    const std::lock_guard lock(mutex_);
    session_.SendUnreliable(bytes, Now());
}

int VexaUdpClient::ReadInto(std::span<uint8_t> target) {
    return received_->ReadInto(target);
}

void VexaUdpClient::ReadUsing(const Reader& reader) {
    const auto received = received_;  // the reader may destroy this client
    received->ReadUsing(reader);
}

NetworkStats VexaUdpClient::GetStats() const {
    const std::lock_guard lock(mutex_);
    return session_.GetStats();
}

}  // namespace grindle
