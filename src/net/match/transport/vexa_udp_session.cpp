/*
 * Holds the protocol of one connection, without a socket, thread or lock of its own: the caller
 * passes in the time and the datagrams, and must not make two calls at once. Start resets
 * everything, and the first valid answer moves the state from Connecting to Connected and supplies
 * the token. From then on Receive feeds acknowledgements to sends_ and chunks to receives_, and
 * Flush sends what is due. Tick adds what depends on time: keep-alive chunks, delayed
 * acknowledgements and time-outs.
 */
#include "net/match/transport/vexa_udp_session.h"

#include <cstdio>
#include <exception>
#include <utility>

#include "foundation/core/enum_names.h"

namespace grindle {
namespace {

std::string SecondsText(SteadyTime::duration time) {
    char text[32];
    std::snprintf(text, sizeof text, "%.2f", std::chrono::duration<double>(time).count());
    return text;
}

// Describes a datagram without its token and what is inside: logs are read by many.
std::string Describe(BufferIO datagram) {
    const int size = datagram.Available();
    datagram.SkipRead(2);
    // Read in a statement of its own, since the order in which function arguments are evaluated is
    // not fixed and the mask must be read after this number.
    const int receivedSeqId = datagram.ReadInt16R();
    char text[80];
    std::snprintf(text, sizeof text, "%d bytes, which acknowledge %d and %08X before it", size,
                  receivedSeqId, static_cast<unsigned>(datagram.ReadInt32R()));
    return text;
}

}  // namespace

void VexaUdpSession::Start(SteadyTime now) {
    status_ = {.state = ConnectionState::Connecting};
    // Zero means that the relay has not given a token yet; AcceptHeader refuses it as a real one.
    token_ = 0;
    sends_.Reset();
    receives_.Reset();
    startTime_ = lastSentTime_ = lastSequenceTime_ = now;
    traffic_ = {};
}

void VexaUdpSession::OnError(ConnectionErrors error, const std::string& exception) {
    if (!status_.Fail(error, exception)) return;
    settings_.Log("Error " + std::string(NameOf(error)) + " exception? " + exception);
}

void VexaUdpSession::Send(std::span<const uint8_t> bytes, SteadyTime now) {
    if (status_.state == ConnectionState::NotConnected) return;
    // Before the first acknowledgement the bytes only wait in the queue, and the Flush below can
    // send nothing but the opening chunk.
    sends_.QueueSend(bytes);
    Flush(now, false);
}

void VexaUdpSession::SendUnreliable(std::span<const uint8_t> bytes, SteadyTime now) {
    if (status_.state == ConnectionState::NotConnected) return;
    // The 4 bytes are the chunk's own number and length, two each.
    if (HeaderSize + 4 + bytes.size() > AbsoluteMaxSendNumBytes) {
        return OnError(ConnectionErrors::SendPayloadTooBig);
    }
    BeginDatagram();
    // Number 0 lies outside the sequence, which starts at 1. The bytes are not kept in sends_, so
    // they are never sent again.
    writeBuffer_.WriteInt16R(0);
    writeBuffer_.WriteInt16R(static_cast<int>(bytes.size()));
    writeBuffer_.Write(bytes);
    SendWriteBuffer(now);
}

void VexaUdpSession::BeginDatagram() {
    writeBuffer_.ResetPositionAndLength();
    // Every datagram opens with these 8 bytes: the token, the highest number received and the mask
    // of those before it. So whatever is sent also acknowledges.
    writeBuffer_.WriteInt16R(token_);
    writeBuffer_.WriteInt16R(receives_.LastReceivedSequenceId());
    writeBuffer_.WriteInt32R(static_cast<int>(receives_.LastReceivedMask()));
}

void VexaUdpSession::SendWriteBuffer(SteadyTime now) {
    // Back to the start, so that Unread covers the whole datagram and not just what follows the
    // last write.
    writeBuffer_.SetPosition(0);
    const std::span<const uint8_t> datagram = writeBuffer_.Unread();
    if (settings_.verbose) settings_.Log("Sending " + Describe(writeBuffer_));
    lastSentTime_ = now;
    receives_.MarkSentAcknowledgement();
    ++traffic_.packetsSent;
    traffic_.totalBytesSent += static_cast<int>(datagram.size());
    try {
        sendDatagram_(datagram);
        cannotSend_ = false;
    } catch (const std::exception& error) {  // a device changes its network without a warning
        // A failed send is treated like a lost datagram: chunks stay unacknowledged and go out
        // again, and the time-outs decide when to give up. Only the first failure in a row is
        // logged.
        if (!std::exchange(cannotSend_, true)) settings_.Log(error.what());
    }
}

void VexaUdpSession::Flush(SteadyTime now, bool forcedSend) {
    // Each pass fills one datagram. Chunks just written carry this same time as their last send,
    // so they are not due again and the loop runs dry.
    while (status_.state != ConnectionState::NotConnected) {
        BeginDatagram();
        const bool anyBodies = sends_.TryFlushSequenceBodies(writeBuffer_, now);
        if (anyBodies) lastSequenceTime_ = now;
        if (anyBodies || forcedSend) SendWriteBuffer(now);
        if (!anyBodies) break;
        // The datagram just sent carried the acknowledgement, so a bare header is no longer
        // needed.
        forcedSend = false;
    }
    if (sends_.OutOfSequenceIds()) {
        OnError(ConnectionErrors::UnexpectedInternalState,
                "mySequenceId went past max possible value");
    }
}

void VexaUdpSession::Receive(BufferIO datagram, SteadyTime now, std::vector<uint8_t>& stream) {
    if (status_.state == ConnectionState::NotConnected) return;
    ++traffic_.packetsReceived;
    traffic_.totalBytesReceived += datagram.Available();
    // Has to come before Describe and AcceptHeader, which read the header without checking its
    // size.
    if (datagram.Available() < HeaderSize) return settings_.Log("Received too little, ignoring.");
    if (settings_.verbose) settings_.Log("Receive " + Describe(datagram));
    if (!AcceptHeader(datagram)) return;
    // An error here does not close the connection: the next datagram may be sound again, and the
    // owner decides.
    status_.error = receives_.ReadSeqBodies(datagram, now, stream);
    // The acknowledgement may have made room for queued bytes, which leave now. If no chunk is
    // due, our own acknowledgement waits for Tick.
    Flush(now, false);
}

bool VexaUdpSession::AcceptHeader(BufferIO& datagram) {
    const int token = datagram.ReadInt16R();
    const int theirReceivedSeqId = datagram.ReadInt16R();
    const auto theirReceivedMask = static_cast<uint32_t>(datagram.ReadInt32R());

    const bool isFirst = status_.state == ConnectionState::Connecting;
    // A stray datagram with another token is dropped without an error, so it cannot end the
    // connection.
    if (!isFirst && token != token_) {
        settings_.Log("Received mismatched token, ignoring.");
        return false;
    }
    ConnectionErrors error = ConnectionErrors::None;
    if (token == 0) {
        error = ConnectionErrors::FirstTokenWasBlank;
    } else if (isFirst && theirReceivedMask != 0) {
        // Until the first answer only chunk 1 has been sent, so there is no earlier number for the
        // mask to report.
        error = ConnectionErrors::HandshakeFailure;
    } else if (theirReceivedSeqId == 0) {
        // An established connection has had chunk 1 acknowledged, so a relay that reports 0 no
        // longer knows of it.
        error = ConnectionErrors::ServerDisconnected;
    } else {
        error = sends_.ProcessTheirReceived(theirReceivedSeqId, theirReceivedMask);
    }
    if (error != ConnectionErrors::None) {
        OnError(error);
        return false;
    }
    if (isFirst) {
        settings_.Log("Connected");
        // Stored only after all the checks, so a refused first answer leaves no token behind.
        token_ = token;
        status_.state = ConnectionState::Connected;
    }
    return true;
}

void VexaUdpSession::CheckTimeOuts(SteadyTime now) {
    if (status_.state == ConnectionState::Connecting) {
        if (now - startTime_ <= settings_.timeOut) return;
        settings_.Log("Connect timed out, no more retries...(total wait time " +
                      SecondsText(now - startTime_) + "secs)");
        return OnError(ConnectionErrors::CouldNotConnect);
    }
    const VexaUdpSendsHistory::SequenceChunk* oldest = sends_.OldestUnacknowledged();
    // Counted from the first send, so sending again does not extend the wait: at 8 seconds, a
    // chunk first sent at 0 and repeated ever since times out just after 8.
    if (oldest && now - oldest->firstSendTime > settings_.timeOut) {
        settings_.Log("Waited for my acknowledgement seq id " + std::to_string(oldest->seqId) +
                      " for " + SecondsText(now - oldest->firstSendTime) +
                      " secs, TIMEOUT. numTimesSent: " + std::to_string(oldest->numTimesSent));
        return OnError(ConnectionErrors::TimedOut);
    }
    // A gap stays open for too long: chunks keep coming, but never the one that the stream needs.
    if (receives_.GetGapAge(now) > settings_.timeOut) OnError(ConnectionErrors::TimedOut);
}

void VexaUdpSession::Tick(SteadyTime now) {
    if (status_.state == ConnectionState::NotConnected) return;
    // The time runs from the last datagram that needs an answer: others say nothing about the
    // relay.
    if (status_.state == ConnectionState::Connected &&
        now - lastSequenceTime_ >= settings_.keepAlivePing) {
        // The Flush below sends this chunk and resets lastSequenceTime_, so an idle connection
        // adds one about every second.
        sends_.QueueAcknowledgementSequence();
    }
    // A bare acknowledgement goes out only when nothing has been sent for 150 ms; until then a
    // chunk may still carry it.
    Flush(now, receives_.HasThingsToAcknowledge() &&
                   now - lastSentTime_ >= settings_.acknowledgementDelay);
    // Must follow Flush: a chunk that has not been sent yet has no valid firstSendTime, and the
    // check could take it for one that is long overdue.
    CheckTimeOuts(now);
}

NetworkStats VexaUdpSession::GetStats() const {
    // Packets and bytes are counted here, the rest by the two histories.
    NetworkStats stats = traffic_;
    stats.numOfResends = sends_.NumOfResends();
    stats.numOfPacketSkips = receives_.NumOfPacketSkips();
    stats.numOfDupes = receives_.NumOfDupes();
    stats.totalDupeSize = receives_.TotalDupeSize();
    return stats;
}

}  // namespace grindle
