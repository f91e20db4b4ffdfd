#pragma once

#include <deque>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "foundation/sockets/tcp_connection.h"
#include "net/backend/gateway/frames.h"
#include "net/backend/gateway/network_configuration.h"

namespace grindle {

enum class NetworkState { NotConnected, Connecting, Connected };

// One attempt at one stream to the gateway; the next attempt is a new object. Its thread connects
// and cuts what arrives into frames, which the owner fetches.
class NetworkConnection : private TcpConnection::Listener {
  public:
    explicit NetworkConnection(const NetworkConfiguration& configuration);

    NetworkState State() const;
    // Whether anything has moved since the last call: an answer to the attempt, or bytes.
    bool TakeActivity();
    // Whether a message has begun and not ended.
    bool IsHalfway() const;
    // Why the connection was lost; empty when the gateway just hung up.
    std::string ErrorMessage() const;

    // Sends one whole frame.
    void Send(std::span<const uint8_t> frame) { connection_.Send(frame); }
    // The oldest frame that has arrived, without its first length.
    std::optional<std::vector<uint8_t>> PopReceivedMessage();
    // Ends the connection. What has arrived is forgotten.
    void Close();

  private:
    void OnAnswered() override;
    bool OnBytes(std::span<const uint8_t> bytes) override;
    void OnLost(TcpConnection::Failure failure, const std::string& reason) override;

    const bool useSsl_;

    mutable std::mutex mutex_;  // over the next ones
    FrameCutter cutter_;
    NetworkState state_ = NetworkState::Connecting;
    bool activity_ = false;
    std::string errorMessage_;
    std::deque<std::vector<uint8_t>> received_;

    TcpConnection connection_;
};

}  // namespace grindle
