#pragma once

#include <cstdint>

#include "engine/audio/audio.h"

namespace grindle {

// The speakers: makes everything heard, from a thread of its own, until it ends.
class AudioDevice {
  public:
    explicit AudioDevice(Audio& audio);
    ~AudioDevice();
    AudioDevice(const AudioDevice&) = delete;
    AudioDevice& operator=(const AudioDevice&) = delete;

  private:
    Audio& audio_;
    uint32_t device_ = 0;
};

}  // namespace grindle
