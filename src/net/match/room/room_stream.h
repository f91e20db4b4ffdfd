#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <vector>

#include "net/match/contract/input_sync_writer.h"
#include "net/match/contract/match_app.h"
#include "net/match/protocol/room_messages.h"

namespace grindle {

// Takes what a room sends to a player and plays its frames: each once, in order, those of the past
// first. Frames that come too early wait.
class RoomStream {
  public:
    // Messages that come while nobody reads go to the signal.
    RoomStream(IMatchApp& app, IInputSyncWriter::MessageSignal& offStream)
        : app_(app), offStream_(offStream) {}

    void Start(IInputSyncReaderDelegate& reader);
    // The room was left and entered again; the next answer tells whether it still has the match.
    void Resume() { resuming_ = true; }
    void Receive(uint8_t code, int sender, std::span<const uint8_t> data);
    // Tells the reader, if there is one, that the frames have stopped, and forgets him.
    void Stop();
    void StopSilently();

    IInputSyncReaderDelegate* Reader() const { return reader_.Get(); }
    int SyncedFrame() const { return syncedFrame_; }  // -1 until the room has answered
    uint32_t TimelineId() const {
        return timelineId_;
    }  // 0 until frame 1; stays when the frames stop

  private:
    void OnSyncAnswer(const SyncAnswer& answer);
    void OnHistory(RoomHistoryPage page);
    void OnFrame(RoomFrame frame);
    void ApplyInOrder();
    void Apply(RoomFrame& frame);
    void OnApplied(int frame);

    IMatchApp& app_;
    IInputSyncWriter::MessageSignal& offStream_;
    Weak<IInputSyncReaderDelegate> reader_;
    int syncedFrame_ = -1;
    uint32_t timelineId_ = 0;
    int framesInHistory_ = -1;  // still to be caught up with; 0 when there are none
    bool resuming_ = false;
    std::map<int, RoomFrame> waiting_;
};

}  // namespace grindle
