#include "net/backend/gateway/network_connection.h"

#include "foundation/logging/logger.h"

namespace grindle {
namespace {

constexpr const char* kConnectionLog = "Comms";

}  // namespace

NetworkConnection::NetworkConnection(const NetworkConfiguration& configuration)
    : useSsl_(configuration.UsesSsl()),
      connection_({.host = configuration.host,
                   .port = configuration.port,
                   .useTls = useSsl_,
                   // The owner watches over the progress, and gives up before this time is over.
                   .connectTimeOut = 2 * configuration.connectionTimeout,
                   .readTimeOut = configuration.soReadTimeout,
                   .writeTimeOut = configuration.soWriteTimeout},
                  static_cast<TcpConnection::Listener&>(*this)) {}

NetworkState NetworkConnection::State() const {
    const std::lock_guard lock(mutex_);
    return state_;
}

bool NetworkConnection::TakeActivity() {
    const std::lock_guard lock(mutex_);
    return std::exchange(activity_, false);
}

bool NetworkConnection::IsHalfway() const {
    const std::lock_guard lock(mutex_);
    return cutter_.IsHalfway();
}

std::string NetworkConnection::ErrorMessage() const {
    const std::lock_guard lock(mutex_);
    return errorMessage_;
}

std::optional<std::vector<uint8_t>> NetworkConnection::PopReceivedMessage() {
    const std::lock_guard lock(mutex_);
    if (received_.empty()) return std::nullopt;
    std::vector<uint8_t> oldest = std::move(received_.front());
    received_.pop_front();
    return oldest;
}

void NetworkConnection::Close() {
    connection_.Close();
    const std::lock_guard lock(mutex_);
    state_ = NetworkState::NotConnected;
    received_.clear();
}

void NetworkConnection::OnAnswered() {
    Logger::LogCh(kConnectionLog,
                  useSsl_ ? "Connected. Starting SSL stream" : "Connected. No SSL.");
    const std::lock_guard lock(mutex_);
    activity_ = true;
}

bool NetworkConnection::OnBytes(std::span<const uint8_t> bytes) {
    if (bytes.empty()) Logger::LogCh(kConnectionLog, "stream ready");
    const std::lock_guard lock(mutex_);
    if (state_ == NetworkState::NotConnected) return false;  // closed meanwhile
    state_ = NetworkState::Connected;
    activity_ = true;
    cutter_.Take(bytes,
                 [this](std::vector<uint8_t> body) { received_.push_back(std::move(body)); });
    return cutter_.IsHalfway();
}

void NetworkConnection::OnLost(TcpConnection::Failure failure, const std::string& reason) {
    if (failure == TcpConnection::Failure::Securing)
        Logger::LogCh(kConnectionLog, "SSL failed2", reason);
    const std::lock_guard lock(mutex_);
    state_ = NetworkState::NotConnected;
    received_.clear();
    if (failure != TcpConnection::Failure::PeerLeft) errorMessage_ = reason;
}

}  // namespace grindle
