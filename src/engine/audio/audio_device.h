#pragma once

#include <cstdint>

#include "engine/audio/audio.h"

namespace grindle {

// The speakers: makes everything heard, from a thread of its own, until it ends. Speakers that are
// missing or go are looked for again, ever less often.
class AudioDevice {
  public:
    explicit AudioDevice(Audio& audio);
    ~AudioDevice();
    AudioDevice(const AudioDevice&) = delete;
    AudioDevice& operator=(const AudioDevice&) = delete;

    // Looks after the speakers once a frame, with the real seconds since the last.
    void Update(double seconds);

  private:
    void Open();
    void Close();

    Audio& audio_;
    uint32_t device_ = 0;
    double pause_ = kFirstPause;  // before the next look
    double waited_ = 0;

    static constexpr double kFirstPause = 2;
    static constexpr double kLongestPause = 60;
};

}  // namespace grindle
