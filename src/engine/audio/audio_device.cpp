#include "engine/audio/audio_device.h"

#include <SDL.h>
#include <alsa/asoundlib.h>

#include <algorithm>
#include <utility>

#include "foundation/logging/logger.h"

namespace grindle {

namespace {

void Fill(void* mixer, Uint8* stream, int bytes) {
    const size_t frames = static_cast<size_t>(bytes) / (2 * sizeof(float));
    static_cast<Mixer*>(mixer)->Mix(reinterpret_cast<float*>(stream), frames);
}

// ALSA would write lines about its own files to the terminal whenever no speakers are found. What a
// player may want to know stands in SDL's error.
void SaysNothing(const char*, int, const char*, int, const char*, ...) {}

}  // namespace

AudioDevice::AudioDevice(Audio& audio) : audio_(audio) {
    snd_lib_error_set_handler(SaysNothing);
    Open();
    if (device_ == 0) Logger::WarnCh("sound", "No speakers:", SDL_GetError());
}

AudioDevice::~AudioDevice() {
    Close();
}

void AudioDevice::Open() {
    SDL_AudioSpec wanted{};
    wanted.freq = kSampleRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = Fill;
    wanted.userdata = &audio_.mixer;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    audio_.heard = device_ != 0;
    if (audio_.heard) {
        SDL_PauseAudioDevice(device_, 0);
    } else {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
}

void AudioDevice::Close() {
    if (device_ == 0) return;
    audio_.heard = false;
    SDL_CloseAudioDevice(std::exchange(device_, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void AudioDevice::Update(double seconds) {
    // A device is stopped when it was unplugged, or when the sound server has ended.
    if (device_ != 0 && SDL_GetAudioDeviceStatus(device_) != SDL_AUDIO_STOPPED) return;
    if (device_ != 0) {
        Logger::WarnCh("sound", "The speakers are gone.");
        Close();
        pause_ = kFirstPause;
        waited_ = 0;
    }
    waited_ += seconds;
    if (waited_ < pause_) return;
    waited_ = 0;
    pause_ = std::min(2 * pause_, kLongestPause);
    Open();
    if (device_ != 0) Logger::InfoCh("sound", "The speakers are there.");
}

}  // namespace grindle
