#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "foundation/bytes/buffer_io.h"
#include "foundation/platform/clock.h"
#include "net/match/transport/sync_transport.h"

namespace grindle {

// The incoming stream: puts chunks in order, and knows which ones the other side can forget.
class VexaUdpReceivesHistory {
  public:
    static constexpr int MaxExpectedHistory = 32;
    // How many bytes may lie behind a gap. Only who keeps it open on purpose sends more.
    static constexpr int MaxEarlyBytes = 4 << 20;

    void Reset() { *this = {}; }

    // Reads the chunks of a datagram and appends to the stream what comes next in it.
    ConnectionErrors ReadSeqBodies(BufferIO& datagram, SteadyTime now,
                                   std::vector<uint8_t>& stream);

    // The acknowledgement for the other side: the highest number, and a bit for each of the 32
    // before it, the nearest on top.
    int LastReceivedSequenceId() const { return lastSeqId_; }
    uint32_t LastReceivedMask() const { return receivedMask_; }
    bool HasThingsToAcknowledge() const { return hasThingsToAcknowledge_; }
    void MarkSentAcknowledgement() { hasThingsToAcknowledge_ = false; }

    // For how long the stream has been waiting for a missing chunk while later ones are here.
    SteadyTime::duration GetGapAge(SteadyTime now) const {
        return early_.empty() ? SteadyTime::duration() : now - gapSince_;
    }

    int NumOfPacketSkips() const { return numOfPacketSkips_; }
    int NumOfDupes() const { return numOfDupes_; }
    int TotalDupeSize() const { return totalDupeSize_; }

  private:
    bool UpdateLastSeqId(int seqId);
    void Keep(int seqId, std::span<const uint8_t> payload, SteadyTime now);
    void Deliver(std::span<const uint8_t> payload, SteadyTime now, std::vector<uint8_t>& stream);

    int lastSeqId_ = 0;
    uint32_t receivedMask_ = 0;
    bool hasThingsToAcknowledge_ = false;

    int readSeqId_ = 0;  // the last one in the stream
    std::map<int, std::vector<uint8_t>> early_;
    int earlyBytes_ = 0;
    SteadyTime gapSince_;

    int numOfPacketSkips_ = 0;
    int numOfDupes_ = 0;
    int totalDupeSize_ = 0;
};

}  // namespace grindle
