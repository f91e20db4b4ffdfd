#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/audio/sound_book.h"

namespace grindle {

// How loud a sound is on either side.
struct Gain {
    float left = 1;
    float right = 1;
};

// Adds up the sounds that play. The device's thread takes the mix; without a device time is passed
// by hand, and sounds end just the same.
class Mixer {
  public:
    int Play(std::shared_ptr<const Sound> sound, Gain gain, float fadeSeconds = 0);
    void SetGain(int voice, Gain gain);
    void Stop(int voice, float fadeSeconds = 0);
    bool IsPlaying(int voice) const;
    // How many seconds of a voice were heard; none when it does not play.
    std::optional<double> Position(int voice) const;

    // Writes the mix: so many frames of two samples.
    void Mix(float* stereo, size_t frames);
    void Skip(double seconds);

  private:
    // A gain never jumps, or the sound would click: it takes a number of frames to its new value.
    struct Voice {
        int id;
        std::shared_ptr<const Sound> sound;
        size_t cursor = 0;
        Gain gain{0, 0};
        Gain change{0, 0};
        size_t changing = 0;
        bool stopping = false;

        void ChangeTo(Gain to, float seconds);
        void Skip(size_t frames);
        bool Over() const;
    };
    Voice* Find(int id);
    void DropEnded();

    mutable std::mutex mutex_;
    std::vector<Voice> voices_;
    int lastId_ = 0;
};

}  // namespace grindle
