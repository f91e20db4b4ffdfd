/*
 * Moves the relay stream over a TcpConnection and turns its listener callbacks into a status and a
 * queue of received bytes. Connect builds the connection with this object as the listener; OnBytes
 * and OnLost then report readiness, data and failure, while the owner polls GetStatus and takes
 * bytes out with ReadInto or ReadUsing. Both sides touch status_ under mutex_, and logging and the
 * direct callback run outside that lock. Connect throws unless the state is NotConnected, so a
 * client in use has to be closed first.
 */
#include "net/match/transport/vexa_sync_tcp_client.h"

#include "foundation/core/enum_names.h"
#include "foundation/core/errors.h"
#include "foundation/sockets/socket_error.h"

namespace grindle {
namespace {

// Reading and PeerLeft leave the switch for the final return, which also covers a value that is
// none of the enumerators.
ConnectionErrors ErrorOf(TcpConnection::Failure failure) {
    switch (failure) {
        case TcpConnection::Failure::Connecting:
        case TcpConnection::Failure::Writing:
            return ConnectionErrors::CouldNotConnect;
        case TcpConnection::Failure::Securing:
            return ConnectionErrors::SSL_Failure;
        case TcpConnection::Failure::TimedOut:
            return ConnectionErrors::TimedOut;
        case TcpConnection::Failure::Reading:
        case TcpConnection::Failure::PeerLeft:
            break;
    }
    return ConnectionErrors::ErrorReading;
}

}  // namespace

void VexaSyncTcpClient::Connect() {
    if (State() != ConnectionState::NotConnected) throw Error("Already connected / connecting.");
    settings_.Log("Connecting TCP: " + settings_.host + ":" + std::to_string(settings_.port) +
                  "  ssl:" + (settings_.useSsl ? "True" : "False"));
    connection_.reset();  // an earlier one may still be on its way out
    received_->Clear();
    {
        // The status has to be Connecting before the new connection exists: OnBytes moves only
        // that state on to Connected, and a later assignment here could overwrite what a callback
        // had already set.
        const std::lock_guard lock(mutex_);
        status_ = {.state = ConnectionState::Connecting};
    }
    // A relay that hangs up is not told apart from one that goes silent: what it said last may
    // still have to be read.
    connection_ = std::make_unique<TcpConnection>(
        TcpConnection::Settings{.host = settings_.host,
                                .port = settings_.port,
                                .useTls = settings_.useSsl,
                                .connectTimeOut = settings_.timeOut,
                                .connectRetry = settings_.connectRetry,
                                .readTimeOut = settings_.timeOut,
                                .writeTimeOut = settings_.timeOut,
                                .endsWithPeer = false},
        static_cast<TcpConnection::Listener&>(*this));
}

void VexaSyncTcpClient::Close() {
    // The object stays in connection_, so GetStats can still ask it for its traffic; the next
    // Connect replaces it.
    if (connection_) connection_->Close();
    {
        const std::lock_guard lock(mutex_);
        status_.state = ConnectionState::NotConnected;
    }
    settings_.Log("Closed");
}

void VexaSyncTcpClient::OnAnswered() {
    settings_.Log(settings_.useSsl ? "Connected. Starting SSL stream" : "Connected. No SSL.");
}

bool VexaSyncTcpClient::OnBytes(std::span<const uint8_t> bytes) {
    // An empty span brings no data but marks the connection as ready. Only Connecting moves on, so
    // one that arrives after Close does not turn the state back to Connected.
    if (bytes.empty()) {
        const std::lock_guard lock(mutex_);
        if (status_.state == ConnectionState::Connecting)
            status_.state = ConnectionState::Connected;
        return true;
    }
    if (settings_.directReadCallback) settings_.directReadCallback(bytes);
    // The direct callback has already seen these bytes when the queue refuses them.
    if (!received_->Append(bytes)) throw SocketError("nobody reads");
    return true;
}

void VexaSyncTcpClient::OnLost(TcpConnection::Failure failure, const std::string& reason) {
    const ConnectionErrors error = ErrorOf(failure);
    {
        const std::lock_guard lock(mutex_);
        if (!status_.Fail(error, reason)) return;
    }
    settings_.Log("Error " + std::string(NameOf(error)) + ": " + reason);
}

void VexaSyncTcpClient::Send(std::span<const uint8_t> bytes) {
    if (connection_) connection_->Send(bytes);
}

ConnectionStatus VexaSyncTcpClient::GetStatus() const {
    const std::lock_guard lock(mutex_);
    return status_;
}

int VexaSyncTcpClient::ReadInto(std::span<uint8_t> target) {
    return received_->ReadInto(target);
}

void VexaSyncTcpClient::ReadUsing(const Reader& reader) {
    const auto received = received_;  // the reader may destroy this client
    received->ReadUsing(reader);
}

NetworkStats VexaSyncTcpClient::GetStats() const {
    if (!connection_) return {};
    const TcpConnection::Traffic traffic = connection_->GetTraffic();
    return {.totalBytesReceived = traffic.received, .totalBytesSent = traffic.sent};
}

}  // namespace grindle
