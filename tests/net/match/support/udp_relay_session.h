#pragma once

#include <functional>
#include <span>
#include <vector>

#include "net/match/transport/vexa_udp_receives_history.h"
#include "net/match/transport/vexa_udp_sends_history.h"

namespace grindle {

// The relay's side of one connection over datagrams, made of the same histories as the client's.
class UdpRelaySession {
  public:
    using SendDatagram = std::function<void(std::span<const uint8_t> datagram)>;

    UdpRelaySession(int token, SendDatagram sendDatagram)
        : token_(token), sendDatagram_(std::move(sendDatagram)) {}

    void Send(std::span<const uint8_t> bytes, SteadyTime now) {
        sends_.QueueSend(bytes);
        Flush(now, false);
    }

    // Appends to the stream what the datagram adds to it.
    void Receive(BufferIO datagram, SteadyTime now, std::vector<uint8_t>& stream) {
        if (datagram.Available() < 8) return;
        const bool isOpening = datagram.ReadInt16R() == 0;
        const int received = datagram.ReadInt16R();
        sends_.ProcessTheirReceived(received, static_cast<uint32_t>(datagram.ReadInt32R()));
        receives_.ReadSeqBodies(datagram, now, stream);
        Flush(now, isOpening);
    }

    // What the datagram holds outside of the stream: whole messages, which come at once or never.
    static std::vector<uint8_t> ReadUnreliable(BufferIO datagram) {
        std::vector<uint8_t> messages;
        if (datagram.Available() < 8) return messages;
        datagram.SkipRead(8);
        while (datagram.Available() >= 4) {
            const int number = datagram.ReadInt16R();
            const int length = datagram.ReadInt16R();
            if (length > datagram.Available()) break;
            const std::vector<uint8_t> chunk = datagram.ReadBytes(static_cast<uint32_t>(length));
            if (number == 0) messages.insert(messages.end(), chunk.begin(), chunk.end());
        }
        return messages;
    }

    // Called twenty times a second.
    void Tick(SteadyTime now) { Flush(now, receives_.HasThingsToAcknowledge()); }

  private:
    void Flush(SteadyTime now, bool forced) {
        if (receives_.LastReceivedSequenceId() == 0) return;  // the client speaks first
        for (bool any = true; any; forced = false) {
            BufferIO datagram;
            datagram.WriteInt16R(token_);
            datagram.WriteInt16R(receives_.LastReceivedSequenceId());
            datagram.WriteInt32R(static_cast<int>(receives_.LastReceivedMask()));
            any = sends_.TryFlushSequenceBodies(datagram, now);
            if (!any && !forced) break;
            receives_.MarkSentAcknowledgement();
            datagram.SetPosition(0);
            sendDatagram_(datagram.Unread());
        }
    }

    const int token_;
    const SendDatagram sendDatagram_;
    const VexaUdpClientSettings settings_{HostAndPort{}};
    VexaUdpSendsHistory sends_{settings_};
    VexaUdpReceivesHistory receives_;
};

}  // namespace grindle
