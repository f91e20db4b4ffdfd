#pragma once

#include <cstdint>
#include <span>

#include "foundation/bytes/buffer_io.h"
#include "foundation/core/live.h"

namespace grindle {

// Who plays the frames of a match. Everything comes on the engine's main thread.
class IInputSyncReaderDelegate : public Live {
  public:
    // Outside of frames. The buffer holds this message and nothing else.
    virtual void OnMessage(int senderPlayerId, uint8_t code, BufferIO& input) = 0;

    // One frame. Its entries come as bytes for the recording, and again one by one.
    virtual void OnFrameStart(int frame, std::span<const uint8_t> entries) = 0;
    virtual void OnFrameMessage(int senderPlayerId, uint8_t code, BufferIO& input) = 0;
    virtual void OnFrameEnd() = 0;

    virtual void OnFramesStarted(int msSinceServerStartedFirstFrame) = 0;
    // The same after a break, before the frames that were missed.
    virtual void OnFramesMissed(int /*msSinceServerStartedFirstFrame*/) {}
    // All that was missed has been applied.
    virtual void OnFramesCaughtUpToLive() = 0;
    // -1 when nobody knows how long it is to the next round.
    virtual void OnFramesStopped(int msToNextRound) = 0;

    virtual void OnFramesPaused() = 0;
    virtual void OnFramesResumed() = 0;
    virtual void OnFramesResumeFailed(bool canGotoNextRound) = 0;
};

}  // namespace grindle
