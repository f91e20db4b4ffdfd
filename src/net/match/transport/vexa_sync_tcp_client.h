/*
 * Joins the transport interface that the owner uses with the listener interface that a
 * TcpConnection calls. The listener side is private, so Connect has to do the cast from inside the
 * class. The two sides meet in received_ and status_.
 */
#pragma once

#include <memory>
#include <mutex>
#include <string>

#include "foundation/sockets/tcp_connection.h"
#include "net/match/transport/receive_queue.h"
#include "net/match/transport/sync_transport.h"
#include "net/match/transport/vexa_tcp_client_settings.h"

namespace grindle {

// The transport over TCP, plain or inside TLS.
class VexaSyncTcpClient : public IVexaSyncProtocolClient, private TcpConnection::Listener {
  public:
    explicit VexaSyncTcpClient(VexaTcpClientSettings settings) : settings_(std::move(settings)) {}

    void Connect() override;
    void Close() override;

    ConnectionStatus GetStatus() const override;
    void Send(std::span<const uint8_t> bytes) override;
    // TCP offers no unreliable delivery, so these bytes take their place in the same ordered
    // stream.
    void SendUnreliable(std::span<const uint8_t> bytes) override { Send(bytes); }
    int ReadInto(std::span<uint8_t> target) override;
    void ReadUsing(const Reader& reader) override;
    NetworkStats GetStats() const override;

  private:
    void OnAnswered() override;
    bool OnBytes(std::span<const uint8_t> bytes) override;
    void OnLost(TcpConnection::Failure failure, const std::string& reason) override;

    const VexaTcpClientSettings settings_;
    const std::shared_ptr<ReceiveQueue> received_ = std::make_shared<ReceiveQueue>();

    mutable std::mutex mutex_;  // over the status
    ConnectionStatus status_;

    // Declared last and so destroyed first: the queue, the mutex and the status outlive the
    // connection that calls back into them.
    std::unique_ptr<TcpConnection> connection_;
};

}  // namespace grindle
