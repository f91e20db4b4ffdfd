#include "net/match/transport/vexa_sync_tcp_client.h"

#include <array>

#include "foundation/core/enum_names.h"
#include "foundation/core/errors.h"
#include "foundation/sockets/socket_error.h"
#include "foundation/sockets/socket_waiter.h"

namespace grindle {
namespace {

constexpr size_t kReadSize = 10'240;
// How often the thread looks after what no byte from the relay would wake it for.
constexpr std::chrono::milliseconds kRound{50};

SteadyTime Now() {
    return SystemClock().SteadyNow();
}

}  // namespace

void VexaSyncTcpClient::Connect() {
    if (State() != ConnectionState::NotConnected) throw Error("Already connected / connecting.");
    settings_.Log("Connecting TCP: " + settings_.host + ":" + std::to_string(settings_.port) +
                  "  ssl:" + (settings_.useSsl ? "True" : "False"));
    thread_ = {};  // that of an earlier connection may still be on its way out
    received_->Clear();
    {
        const std::lock_guard lock(mutex_);
        status_ = {.state = ConnectionState::Connecting};
        outgoing_.clear();
        stats_ = {};
    }
    thread_ = Thread([this](const std::stop_token& stop) { Run(stop); });
}

void VexaSyncTcpClient::Close() {
    {
        const std::lock_guard lock(mutex_);
        status_.state = ConnectionState::NotConnected;
    }
    thread_.RequestStop();
    settings_.Log("Closed");
}

void VexaSyncTcpClient::OnError(ConnectionErrors error, const std::string& exception) {
    if (!status_.Fail(error, exception)) return;
    settings_.Log("Error " + std::string(NameOf(error)) + ": " + exception);
}

void VexaSyncTcpClient::Run(const std::stop_token& stop) {
    ConnectionErrors failure = ConnectionErrors::CouldNotConnect;  // what one would mean by now
    try {
        const SocketWaiter waiter(stop);
        TcpStream stream = Open(waiter, failure);
        {
            const std::lock_guard lock(mutex_);
            if (status_.state != ConnectionState::Connecting) return;
            stream_ = std::move(stream);
            lastReceivedTime_ = Now();
            status_.state = ConnectionState::Connected;
        }
        const FileDescriptor none;
        while (!stop.stop_requested() && State() == ConnectionState::Connected) {
            waiter.Wait(stream_.Ended() ? none : stream_.Socket(), SocketWaiter::CanRead,
                        Now() + kRound);
            while (Receive()) {
            }
        }
    } catch (const SocketTimeOut& error) {
        const std::lock_guard lock(mutex_);
        OnError(ConnectionErrors::TimedOut, error.what());
    } catch (const std::exception& error) {
        const std::lock_guard lock(mutex_);
        OnError(failure, error.what());
    }
    const std::lock_guard lock(mutex_);
    stream_ = {};
}

TcpStream VexaSyncTcpClient::Open(const SocketWaiter& waiter, ConnectionErrors& failure) {
    TcpStream stream =
        TcpStream::Connect(settings_.host, settings_.port, waiter, Now() + settings_.timeOut);
    if (settings_.useSsl) {
        settings_.Log("Connected. Starting SSL stream");
        failure = ConnectionErrors::SSL_Failure;
        stream.StartTls(settings_.host, waiter, Now() + settings_.timeOut);
    } else {
        settings_.Log("Connected. No SSL.");
    }
    failure = ConnectionErrors::ErrorReading;
    return stream;
}

bool VexaSyncTcpClient::Receive() {
    std::array<uint8_t, kReadSize> buffer;
    std::span<const uint8_t> bytes;
    {
        const std::lock_guard lock(mutex_);
        if (status_.state != ConnectionState::Connected) return false;
        bytes = std::span(buffer).first(stream_.Read(buffer));
        if (bytes.empty()) {
            WriteOutgoing();
            CheckTimeOut();
            return false;
        }
        lastReceivedTime_ = Now();
        stats_.totalBytesReceived += static_cast<int>(bytes.size());
    }
    if (settings_.directReadCallback) settings_.directReadCallback(bytes);
    if (!received_->Append(bytes)) throw SocketError("nobody reads");
    return true;
}

void VexaSyncTcpClient::CheckTimeOut() const {
    // A relay that hangs up is not told apart from one that goes silent: what it said last may
    // still have to be read.
    const SteadyTime latest = Now() - settings_.timeOut;
    if (lastReceivedTime_ < latest) throw SocketTimeOut("nothing received");
    if (!outgoing_.empty() && lastWrittenTime_ < latest) throw SocketTimeOut("nothing taken");
}

void VexaSyncTcpClient::WriteOutgoing() {
    std::span<const uint8_t> rest = outgoing_;
    while (const size_t written = stream_.Write(rest)) rest = rest.subspan(written);
    if (rest.size() == outgoing_.size()) return;
    lastWrittenTime_ = Now();
    outgoing_.erase(outgoing_.begin(), outgoing_.end() - static_cast<ptrdiff_t>(rest.size()));
}

void VexaSyncTcpClient::Send(std::span<const uint8_t> bytes) {
    const std::lock_guard lock(mutex_);
    if (status_.state != ConnectionState::Connected) return;
    stats_.totalBytesSent += static_cast<int>(bytes.size());
    if (outgoing_.empty()) lastWrittenTime_ = Now();
    outgoing_.insert(outgoing_.end(), bytes.begin(), bytes.end());
    try {
        WriteOutgoing();
    } catch (const SocketError& error) {
        OnError(ConnectionErrors::CouldNotConnect, error.what());
    }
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
    const std::lock_guard lock(mutex_);
    return stats_;
}

}  // namespace grindle
