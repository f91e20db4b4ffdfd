#pragma once

#include <memory>
#include <mutex>
#include <vector>

#include "foundation/sockets/socket_address.h"
#include "foundation/sockets/udp_socket.h"
#include "foundation/threads/thread.h"
#include "net/match/transport/receive_queue.h"
#include "net/match/transport/sync_transport.h"
#include "net/match/transport/vexa_udp_client_settings.h"
#include "net/match/transport/vexa_udp_session.h"

namespace grindle {

// The connection over UDP: a VexaUdpSession on a socket, with one thread that receives and looks
// after it. What the owner sends leaves at once, on its own thread.
class VexaUdpClient : public IVexaSyncProtocolClient {
  public:
    // Takes the settings; throws an ArgumentError when the host is not a numeric address.
    explicit VexaUdpClient(VexaUdpClientSettings settings);

    void Connect() override;
    void Close() override;

    ConnectionStatus GetStatus() const override;
    void Send(std::span<const uint8_t> bytes) override;
    void SendUnreliable(std::span<const uint8_t> bytes) override;
    int ReadInto(std::span<uint8_t> target) override;
    void ReadUsing(const Reader& reader) override;
    NetworkStats GetStats() const override;

  private:
    void Run(const std::stop_token& stop);
    void Receive();
    void OnError(ConnectionErrors error, const std::string& exception);

    const VexaUdpClientSettings settings_;
    const SocketAddress endPoint_;
    const std::shared_ptr<ReceiveQueue> received_ = std::make_shared<ReceiveQueue>();

    mutable std::mutex mutex_;  // over the next two; the last lock that a thread takes
    UdpSocket socket_;
    VexaUdpSession session_;

    // Only the network thread uses these.
    std::shared_ptr<BufferIO::Storage> receiveBuffer_;
    std::vector<uint8_t> newBytes_;
    Thread thread_;
};

}  // namespace grindle
