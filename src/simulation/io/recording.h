#pragma once

#include "foundation/bytes/buffer_io.h"
#include "foundation/bytes/byte_log.h"
#include "simulation/core/component.h"

namespace grindle {

// Writes down every frame that the world applies. With the setup they are the whole match.
class WorldIORecorder : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "WorldIORecorder"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    // The bytes so far. An instant replay reads them on another thread, while the match goes on.
    const ByteLog& Recording() const { return recording_; }

  private:
    void OnFrameStartReceived(int frame, std::span<const uint8_t> entries);

    ByteLog recording_;
    BufferIO number_{16};
    BufferIO head_{16};
};

// Feeds recorded frames back into the world, as if they came from the relay: a recording, or a
// match that is watched while it is still being downloaded.
class WorldIOPlayback : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "WorldIOPlayback"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    // Adds more frames to play.
    void Append(std::span<const uint8_t> bytes);
    // Whether nothing more will come: the recording is broken, or ends before the match does.
    bool IsOver() const;
    int InputPosition() const { return input_.Position(); }
    int InputAvailable() const { return input_.Available(); }
    // Frames of the download that had not been played yet when its last piece came. Whoever is up
    // to date has played nearly all by then.
    int FramesBehind() const { return framesBehind_; }

    // Plays up to 50 frames while it catches up, then one at each call.
    void TickPlayback();

  private:
    struct Entry {
        int sender;
        uint8_t code;
        BufferIO payload;
    };
    void Take(const ByteLog& download);
    int CountFrames() const;
    bool PlayRecord();
    void PlayFrame(BufferIO record);
    static bool ReadEntries(BufferIO& record, std::vector<Entry>& entries);
    void Fail(const std::string& message);

    BufferIO input_;
    int taken_ = 0;  // bytes taken of the download
    int framesBehind_ = 0;
    int caughtUpAfterPosition_ = 0;
    int framesLeft_ = 0;
    bool hasRecord_ = true;  // a whole one, when it last looked
    bool failed_ = false;
    std::vector<Entry> entries_;
};

}  // namespace grindle
