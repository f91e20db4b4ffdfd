#include "net/match/transport/vexa_udp_receives_history.h"

namespace grindle {

ConnectionErrors VexaUdpReceivesHistory::ReadSeqBodies(BufferIO& datagram, SteadyTime now,
                                                       std::vector<uint8_t>& stream) {
    while (datagram.Available() >= 4) {
        const int seqId = datagram.ReadInt16R();
        const int length = datagram.ReadInt16R();
        // The chunk's end was lost on the way. Nobody has heard that it came, so it will come
        // again.
        if (length > datagram.Available()) break;
        const std::span<const uint8_t> payload =
            datagram.Unread().first(static_cast<size_t>(length));
        datagram.SkipRead(static_cast<uint32_t>(length));

        if (seqId <= readSeqId_) {
            ++numOfDupes_;
            totalDupeSize_ += length;
            // A chunk that comes again shows that our acknowledgement did not arrive.
            if (seqId != 0) hasThingsToAcknowledge_ = true;
            continue;
        }
        if (earlyBytes_ + length > MaxEarlyBytes || !UpdateLastSeqId(seqId)) {
            return ConnectionErrors::TheirSequenceIdWasTooHigh;
        }
        hasThingsToAcknowledge_ = true;
        if (seqId == readSeqId_ + 1) {
            Deliver(payload, now, stream);
        } else {
            ++numOfPacketSkips_;
            Keep(seqId, payload, now);
        }
    }
    return ConnectionErrors::None;
}

bool VexaUdpReceivesHistory::UpdateLastSeqId(int seqId) {
    const int ahead = seqId - lastSeqId_;
    if (ahead > MaxExpectedHistory) return false;
    if (ahead > 0) {
        // A bit for each number that has arrived: those of the mask and, above them, the last one.
        const uint64_t window = uint64_t{lastSeqId_ > 0} << 32 | receivedMask_;
        receivedMask_ = static_cast<uint32_t>(window >> ahead);
        lastSeqId_ = seqId;
    } else if (ahead < 0 && ahead >= -MaxExpectedHistory) {
        receivedMask_ |= uint32_t{1} << (32 + ahead);
    }
    return true;
}

void VexaUdpReceivesHistory::Keep(int seqId, std::span<const uint8_t> payload, SteadyTime now) {
    if (early_.empty()) gapSince_ = now;
    const bool added = early_.try_emplace(seqId, payload.begin(), payload.end()).second;
    if (added) earlyBytes_ += static_cast<int>(payload.size());
}

void VexaUdpReceivesHistory::Deliver(std::span<const uint8_t> payload, SteadyTime now,
                                     std::vector<uint8_t>& stream) {
    stream.insert(stream.end(), payload.begin(), payload.end());
    ++readSeqId_;
    for (auto next = early_.begin(); next != early_.end() && next->first == readSeqId_ + 1;
         next = early_.erase(next)) {
        stream.insert(stream.end(), next->second.begin(), next->second.end());
        earlyBytes_ -= static_cast<int>(next->second.size());
        ++readSeqId_;
    }
    gapSince_ = now;
}

}  // namespace grindle
