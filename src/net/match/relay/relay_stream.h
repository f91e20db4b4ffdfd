#pragma once

#include <functional>
#include <vector>

#include "foundation/platform/clock.h"
#include "net/match/contract/input_sync_writer.h"
#include "net/match/protocol/relay_messages.h"

namespace grindle {

// Takes what a relay server sends about the match itself and plays its frames, each once and in
// order. What was missed comes as a history, of which only the last part is played at once.
class RelayStream {
  public:
    using RequestHistory = std::function<void(uint32_t fromFrame)>;

    RelayStream(const Clock& clock, RequestHistory requestHistory,
                IInputSyncWriter::MessageSignal& offStream)
        : clock_(clock), requestHistory_(std::move(requestHistory)), offStream_(offStream) {}

    void Start(IInputSyncReaderDelegate& reader) { reader_ = &reader; }
    // Asks for all frames after the last one that was played, also after a break.
    void Catchup();
    void Handle(SyncMessage& message);
    // The match is over: what players send now goes to the signal.
    void EndFrames() { framesStopped_ = true; }
    void Reset();

    IInputSyncReaderDelegate* Reader() const { return reader_.Get(); }
    bool FramesStopped() const { return framesStopped_; }
    int SyncedFrame() const { return syncedFrame_; }  // -1 until the first history

  private:
    void Ask();
    void OnHistory(const RelayHistory& history);
    void KeepPage(const BufferIO& page);
    void Replay(BufferIO messages);
    void OnFrame(RelayFrame frame);
    void LogIgnored(int frame) const;

    const Clock& clock_;
    RequestHistory requestHistory_;
    IInputSyncWriter::MessageSignal& offStream_;
    Weak<IInputSyncReaderDelegate> reader_;
    bool framesStopped_ = false;
    int syncedFrame_ = -1;
    std::vector<uint8_t> historySoFar_;
    uint32_t newestInHistory_ = 0;
    SteadyTime askedAt_;
    std::vector<SyncMessage> entries_;  // of the frame that is played
};

}  // namespace grindle
