#pragma once

#include <cstdint>
#include <span>

#include "foundation/bytes/buffer_io.h"
#include "foundation/core/live.h"

namespace grindle {

// A reader plays the frames of a match. Every call comes on the engine's main thread.
class IInputSyncReaderDelegate : public Live {
  public:
    // A message outside of frames. The buffer holds this one and nothing else.
    virtual void OnMessage(int senderPlayerId, uint8_t code, BufferIO& input) = 0;

    // A frame begins. Its entries come as bytes for the recording, and again one by one.
    virtual void OnFrameStart(int frame, std::span<const uint8_t> entries) = 0;
    virtual void OnFrameMessage(int senderPlayerId, uint8_t code, BufferIO& input) = 0;
    virtual void OnFrameEnd() = 0;

    virtual void OnFramesStarted(int msSinceServerStartedFirstFrame) = 0;
    // Frames were missed in a break, and follow now.
    virtual void OnFramesMissed(int /*msSinceServerStartedFirstFrame*/) {}
    // All frames that were missed have been applied.
    virtual void OnFramesCaughtUpToLive() = 0;
    // The frames end. The time is -1 when nobody knows how long it is to the next round.
    virtual void OnFramesStopped(int msToNextRound) = 0;

    virtual void OnFramesPaused() = 0;
    virtual void OnFramesResumed() = 0;
    virtual void OnFramesResumeFailed(bool canGotoNextRound) = 0;
};

}  // namespace grindle
