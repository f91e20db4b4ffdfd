#pragma once

#include <cstdint>

#include "engine/audio/mixer.h"

namespace grindle {

// The speakers: takes what a mixer mixes, on a thread of its own, until it ends. The mixer must
// outlive it.
class AudioDevice {
  public:
    explicit AudioDevice(Mixer& mixer);
    ~AudioDevice();
    AudioDevice(const AudioDevice&) = delete;
    AudioDevice& operator=(const AudioDevice&) = delete;

    // False when there are no speakers; the mixer then has to be moved on by hand.
    bool Works() const { return device_ != 0; }

  private:
    uint32_t device_ = 0;
};

}  // namespace grindle
