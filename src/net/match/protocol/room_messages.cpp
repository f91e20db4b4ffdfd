#include "net/match/protocol/room_messages.h"

#include <string>

#include "foundation/core/errors.h"
#include "net/match/protocol/input_sync_consts.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;

void ReadEntry(BufferIO& input, RoomFrame& frame) {
    const uint8_t code = input.ReadByte();
    if (code == Codes::TIMELINE_ID_CODE) {
        frame.timelineId = input.ReadUint();
        return;
    }
    if (code == Codes::STOPPED_CODE) {
        frame.stops = true;
        return;
    }
    const int sender = input.ReadByte();
    uint32_t length = 0;
    if (!input.TryReadUint(length)) {
        const bool isJoinOrLeave =
            code == Codes::PLAYER_JOINED_CODE || code == Codes::PLAYER_LEFT_CODE;
        // Joins and leaves may be cut short at a frame's end; the world learns of the player
        // otherwise.
        if (isJoinOrLeave && input.Available() == 0) return;
        throw EndOfStreamError("Reached end of stream for code " + std::to_string(code));
    }
    frame.messages.push_back({code, sender, input.ReadView(length)});
}

}  // namespace

std::vector<uint8_t> FrameSyncRequest::ToBytes() const {
    BufferIO output;
    output.Write(msPerFrame);
    output.Write(fromFrame);
    output.Write(timelineId);
    if (hideRoomInSeconds) output.Write(*hideRoomInSeconds);
    return output.GetBytes(0);
}
FrameSyncRequest FrameSyncRequest::Read(std::span<const uint8_t> bytes) {
    BufferIO input(bytes);
    FrameSyncRequest request;
    if (input.Available() > 0) request.msPerFrame = input.ReadInt();
    if (input.Available() > 0) request.fromFrame = input.ReadInt();
    if (input.Available() > 0) request.timelineId = input.ReadUint();
    if (input.Available() > 0) request.hideRoomInSeconds = input.ReadInt();
    return request;
}

std::vector<uint8_t> SyncAnswer::ToBytes() const {
    BufferIO output;
    output.Write(framesInHistory);
    if (msSinceTimelineStart) output.Write(*msSinceTimelineStart);
    return output.GetBytes(0);
}
SyncAnswer SyncAnswer::Read(std::span<const uint8_t> bytes) {
    BufferIO input(bytes);
    SyncAnswer answer;
    answer.framesInHistory = input.ReadInt();
    if (input.Available() > 0) answer.msSinceTimelineStart = input.ReadInt();
    return answer;
}

std::vector<uint8_t> StopVote::ToBytes() const {
    BufferIO output;
    output.Write(timelineId);
    output.Write(minWaitForRestartMs);
    return output.GetBytes(0);
}
StopVote StopVote::Read(std::span<const uint8_t> bytes) {
    BufferIO input(bytes);
    StopVote vote;
    vote.timelineId = input.ReadUint();
    if (input.Available() > 0) vote.minWaitForRestartMs = input.ReadInt();
    return vote;
}

RoomFrame RoomFrame::Read(std::span<const uint8_t> bytes) {
    BufferIO input(bytes);
    RoomFrame frame;
    frame.number = input.ReadInt();
    frame.entries = input.GetBytes(input.Position());
    while (input.Available() > 0) ReadEntry(input, frame);
    return frame;
}

RoomHistoryPage RoomHistoryPage::Read(std::span<const uint8_t> bytes) {
    BufferIO input(bytes);
    RoomHistoryPage page;
    while (input.Available() > 0) page.frames.push_back(RoomFrame::Read(input.ReadSizedBytes()));
    return page;
}

}  // namespace grindle
