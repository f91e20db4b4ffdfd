#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "foundation/bytes/buffer_io.h"
#include "foundation/bytes/circular_array_buffer.h"
#include "foundation/platform/clock.h"
#include "net/match/transport/vexa_udp_client_settings.h"

namespace grindle {

// The outgoing stream: cut into numbered chunks, each sent again until the other side has it.
class VexaUdpSendsHistory {
  public:
    // How many chunks the other side can acknowledge at a time; further bytes wait for room.
    static constexpr int HistoryLength = 32;
    static constexpr int MaxSequenceId = 65535;

    struct SequenceChunk {
        int seqId;
        std::vector<uint8_t> payload;
        int numTimesSent = 0;
        SteadyTime firstSendTime;
        SteadyTime lastSendTime;
        bool theyReceived = false;
    };

    explicit VexaUdpSendsHistory(const VexaUdpClientSettings& settings) : settings_(settings) {
        Reset();
    }

    // Goes back to the empty chunk that opens a connection. Nothing else leaves before it arrives.
    void Reset();

    void QueueSend(std::span<const uint8_t> bytes);
    // Adds an empty chunk, to be answered by an acknowledgement.
    void QueueAcknowledgementSequence();

    // Adds the chunks that are due to a datagram; false when none was.
    bool TryFlushSequenceBodies(BufferIO& datagram, SteadyTime now);
    ConnectionErrors ProcessTheirReceived(int theirReceivedSeqId, uint32_t theirReceivedMask);

    // The oldest chunk on its way; null when everything that was sent has arrived.
    const SequenceChunk* OldestUnacknowledged();
    // Whether bytes wait for a number that does not exist: the connection has served its time.
    bool OutOfSequenceIds() const { return MyLastSequenceId() == MaxSequenceId && !queue_.empty(); }
    int MyLastSequenceId() const { return sequences_.HighestIndex() + 1; }
    int NumOfResends() const { return numOfResends_; }

  private:
    SequenceChunk* Find(int seqId) { return sequences_.TryGetAtIndex(seqId - 1); }
    bool HasRoom();
    SequenceChunk& AddChunk();
    void WriteIntoSequences();
    bool ShouldSend(const SequenceChunk& chunk, SteadyTime now) const;

    const VexaUdpClientSettings& settings_;
    CircularArrayBuffer<SequenceChunk> sequences_{HistoryLength};
    std::vector<uint8_t> queue_;  // waits for the first acknowledgement, or for room
    int theirLastReceivedSeqId_ = 0;
    int numOfResends_ = 0;
};

}  // namespace grindle
