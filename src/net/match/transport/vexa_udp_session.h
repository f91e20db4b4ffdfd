#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "foundation/bytes/buffer_io.h"
#include "foundation/platform/clock.h"
#include "net/match/transport/vexa_udp_client_settings.h"
#include "net/match/transport/vexa_udp_receives_history.h"
#include "net/match/transport/vexa_udp_sends_history.h"

namespace grindle {

// The client's side of a connection over datagrams (see datagrams.md), but for its socket, thread
// and clock: what it does follows from what it is told, and when.
class VexaUdpSession {
  public:
    static constexpr int HeaderSize = 8;
    static constexpr int AbsoluteMaxSendNumBytes = 9000;  // of a datagram

    // Sends a datagram; when it throws, that one is lost.
    using SendDatagram = std::function<void(std::span<const uint8_t> datagram)>;

    VexaUdpSession(const VexaUdpClientSettings& settings, SendDatagram sendDatagram)
        : settings_(settings), sendDatagram_(std::move(sendDatagram)), sends_(settings) {}

    void Start(SteadyTime now);
    void Close() { status_.state = ConnectionState::NotConnected; }
    void OnError(ConnectionErrors error, const std::string& exception = {});

    void Send(std::span<const uint8_t> bytes, SteadyTime now);
    void SendUnreliable(std::span<const uint8_t> bytes, SteadyTime now);
    // Appends to the stream what the datagram adds to it.
    void Receive(BufferIO datagram, SteadyTime now, std::vector<uint8_t>& stream);
    // Called twenty times a second: sends again what was lost, and notices when a relay is silent.
    void Tick(SteadyTime now);

    const ConnectionStatus& Status() const { return status_; }
    NetworkStats GetStats() const;

  private:
    bool AcceptHeader(BufferIO& datagram);
    void CheckTimeOuts(SteadyTime now);
    void BeginDatagram();
    void SendWriteBuffer(SteadyTime now);
    void Flush(SteadyTime now, bool forcedSend);

    const VexaUdpClientSettings& settings_;
    const SendDatagram sendDatagram_;

    ConnectionStatus status_;
    int token_ = 0;  // the relay's name for this connection
    VexaUdpSendsHistory sends_;
    VexaUdpReceivesHistory receives_;
    BufferIO writeBuffer_{AbsoluteMaxSendNumBytes};
    SteadyTime startTime_;
    SteadyTime lastSentTime_;      // of any datagram
    SteadyTime lastSequenceTime_;  // of one that the relay has to acknowledge
    NetworkStats traffic_;
    bool cannotSend_ = false;
};

}  // namespace grindle
