/*
 * Cuts outgoing bytes into numbered chunks and keeps each in a ring of 32 until its slot is needed
 * again. QueueSend puts bytes in queue_, WriteIntoSequences moves them into chunks while there is
 * room, TryFlushSequenceBodies writes the due ones into a datagram, and ProcessTheirReceived marks
 * arrivals, which makes room for more. Numbers start at 1 and are never reused within a
 * connection.
 */
#include "net/match/transport/vexa_udp_sends_history.h"

#include <algorithm>

namespace grindle {

void VexaUdpSendsHistory::Reset() {
    sequences_.ResetIndexes();
    queue_.clear();
    theirLastReceivedSeqId_ = 0;
    numOfResends_ = 0;
    AddChunk();
}

bool VexaUdpSendsHistory::HasRoom() {
    // The next chunk takes the slot of the one 32 numbers earlier. After number 32, for example,
    // 33 replaces 1, so 1 must have arrived first, even if all the others have.
    const SequenceChunk* replaced = Find(MyLastSequenceId() + 1 - HistoryLength);
    return (!replaced || replaced->theyReceived) && MyLastSequenceId() < MaxSequenceId;
}

VexaUdpSendsHistory::SequenceChunk& VexaUdpSendsHistory::AddChunk() {
    SequenceChunk& chunk = sequences_.MoveNext();
    chunk.seqId = MyLastSequenceId();
    chunk.payload.clear();
    // The slot may hold an old chunk. Its send times stay as they were, which does no harm: a
    // count of zero makes the chunk due, and the first send sets both.
    chunk.numTimesSent = 0;
    chunk.theyReceived = false;
    return chunk;
}

void VexaUdpSendsHistory::QueueSend(std::span<const uint8_t> bytes) {
    queue_.insert(queue_.end(), bytes.begin(), bytes.end());
    WriteIntoSequences();
}

void VexaUdpSendsHistory::QueueAcknowledgementSequence() {
    // Without room nothing is added. In a full window the oldest chunk is still being sent again,
    // and that asks for an answer as well.
    if (HasRoom()) AddChunk();
}

void VexaUdpSendsHistory::WriteIntoSequences() {
    if (theirLastReceivedSeqId_ == 0) return;
    auto next = queue_.begin();
    while (next != queue_.end() && HasRoom()) {
        // With a target of 1024, 2500 bytes become chunks of 1024, 1024 and 452; whatever finds no
        // room stays in the queue.
        const auto end =
            next + std::min<ptrdiff_t>(queue_.end() - next, settings_.targetSendNumBytes);
        AddChunk().payload.assign(next, end);
        next = end;
    }
    queue_.erase(queue_.begin(), next);
}

bool VexaUdpSendsHistory::ShouldSend(const SequenceChunk& chunk, SteadyTime now) const {
    if (chunk.theyReceived) return false;
    const auto delay = chunk.seqId == 1 ? settings_.connectRetry : settings_.resendDelay;
    return chunk.numTimesSent == 0 || now - chunk.lastSendTime >= delay;
}

bool VexaUdpSendsHistory::TryFlushSequenceBodies(BufferIO& datagram, SteadyTime now) {
    bool any = false;
    for (int id = MyLastSequenceId(); SequenceChunk* chunk = Find(id); --id) {
        if (!ShouldSend(*chunk, now)) continue;
        const int size = static_cast<int>(chunk->payload.size());
        // A full chunk has a datagram to itself, or it would never leave.
        if (any && datagram.EndPosition() + 2 + size > settings_.targetSendNumBytes) break;
        any = true;

        if (chunk->numTimesSent == 0) chunk->firstSendTime = now;
        // Counts chunks that needed a second send, not the sends: a chunk sent five times adds
        // one.
        if (chunk->numTimesSent == 1) ++numOfResends_;
        ++chunk->numTimesSent;
        chunk->lastSendTime = now;
        datagram.WriteInt16R(id);
        datagram.WriteInt16R(size);
        datagram.Write(chunk->payload);
    }
    return any;
}

ConnectionErrors VexaUdpSendsHistory::ProcessTheirReceived(int theirReceivedSeqId,
                                                           uint32_t theirReceivedMask) {
    if (theirReceivedSeqId > MyLastSequenceId()) return ConnectionErrors::ErrorWithTheirSeq;
    // An acknowledgement that a newer one has overtaken says nothing.
    if (theirReceivedSeqId < theirLastReceivedSeqId_) return ConnectionErrors::None;

    theirLastReceivedSeqId_ = theirReceivedSeqId;
    // The acknowledged number itself, and then one before it for each bit.
    const uint64_t received = uint64_t{1} << 32 | theirReceivedMask;
    // Bit 32 stands for the acknowledged number and bit 31 for the one before it. With number 10
    // and mask 80000000, chunks 10 and 9 are marked. A clear bit never takes back an earlier mark.
    for (int bit = 32; bit >= 0; --bit) {
        SequenceChunk* chunk = Find(theirReceivedSeqId - (32 - bit));
        if (chunk && (received >> bit & 1)) chunk->theyReceived = true;
    }
    WriteIntoSequences();
    return ConnectionErrors::None;
}

const VexaUdpSendsHistory::SequenceChunk* VexaUdpSendsHistory::OldestUnacknowledged() {
    for (int id = sequences_.LowestIndex() + 1; SequenceChunk* chunk = Find(id); ++id) {
        if (!chunk->theyReceived) return chunk;
    }
    return nullptr;
}

}  // namespace grindle
