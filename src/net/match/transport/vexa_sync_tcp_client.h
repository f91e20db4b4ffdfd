#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "foundation/sockets/tcp_stream.h"
#include "foundation/threads/thread.h"
#include "net/match/transport/receive_queue.h"
#include "net/match/transport/sync_transport.h"
#include "net/match/transport/vexa_tcp_client_settings.h"

namespace grindle {

// The connection over TCP, plain or inside TLS. Its thread connects and then receives; what the
// owner sends leaves at once, on its own thread, as far as there is room.
class VexaSyncTcpClient : public IVexaSyncProtocolClient {
  public:
    explicit VexaSyncTcpClient(VexaTcpClientSettings settings) : settings_(std::move(settings)) {}

    void Connect() override;
    void Close() override;

    ConnectionStatus GetStatus() const override;
    void Send(std::span<const uint8_t> bytes) override;
    void SendUnreliable(std::span<const uint8_t> bytes) override { Send(bytes); }
    int ReadInto(std::span<uint8_t> target) override;
    void ReadUsing(const Reader& reader) override;
    NetworkStats GetStats() const override;

  private:
    void Run(const std::stop_token& stop);
    TcpStream Open(const SocketWaiter& waiter, ConnectionErrors& failure);
    bool Receive();

    // All under the lock.
    void WriteOutgoing();
    void CheckTimeOut() const;
    void OnError(ConnectionErrors error, const std::string& exception);

    const VexaTcpClientSettings settings_;
    const std::shared_ptr<ReceiveQueue> received_ = std::make_shared<ReceiveQueue>();

    mutable std::mutex mutex_;  // over everything down to the thread; the last lock that one takes
    ConnectionStatus status_;
    TcpStream stream_;
    std::vector<uint8_t> outgoing_;  // found no room yet
    SteadyTime lastReceivedTime_;
    SteadyTime lastWrittenTime_;
    NetworkStats stats_;

    Thread thread_;
};

}  // namespace grindle
