#include "engine/audio/audio_device.h"

#include <SDL.h>

#include "foundation/logging/logger.h"

namespace grindle {

namespace {

void Fill(void* mixer, Uint8* stream, int bytes) {
    const size_t frames = static_cast<size_t>(bytes) / (2 * sizeof(float));
    static_cast<Mixer*>(mixer)->Mix(reinterpret_cast<float*>(stream), frames);
}

}  // namespace

AudioDevice::AudioDevice(Audio& audio) : audio_(audio) {
    SDL_AudioSpec wanted{};
    wanted.freq = kSampleRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = Fill;
    wanted.userdata = &audio.mixer;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (device_ == 0) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    audio.heard = device_ != 0;
    if (audio.heard) {
        SDL_PauseAudioDevice(device_, 0);
    } else {
        Logger::WarnCh("sound", "No speakers:", SDL_GetError());
    }
}

AudioDevice::~AudioDevice() {
    if (device_ == 0) return;
    audio_.heard = false;
    SDL_CloseAudioDevice(device_);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

}  // namespace grindle
