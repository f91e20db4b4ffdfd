/*
 * Adds playing voices up into interleaved stereo, under one mutex, since the game and the device's
 * thread both use voices_. Play adds a voice, while SetGain and Stop merely set a ramp for its
 * gain. Mix and Skip move cursors and ramps on and then drop the voices that are over, so a
 * stopped voice is heard until its fade has run out.
 */
#include "engine/audio/mixer.h"

#include <algorithm>

namespace grindle {

namespace {

// In seconds. ChangeTo takes no less, which also keeps the number of frames it divides by above
// zero.
constexpr float kShortestFade = 0.005f;

// Loud moments are rounded off, as cutting them off would crackle.
float Soft(float sample) {
    // The curve reaches exactly 1 at 3, as 3 * 36 / 108, and would go on rising beyond; hence the
    // clamp. A sample of 1 becomes 28 / 36, about 0.78.
    const float x = std::clamp(sample, -3.0f, 3.0f);
    return x * (27 + x * x) / (27 + 9 * x * x);
}

}  // namespace

// Starts from the gain reached so far, so a ramp that is replaced halfway does not jump.
void Mixer::Voice::ChangeTo(Gain to, float seconds) {
    changing = static_cast<size_t>(std::max(seconds, kShortestFade) * kSampleRate);
    change = {(to.left - gain.left) / changing, (to.right - gain.right) / changing};
}

void Mixer::Voice::Skip(size_t frames) {
    // No more steps than the ramp has left, or a long skip would carry the gain past its goal.
    const size_t steps = std::min(frames, changing);
    gain.left += change.left * steps;
    gain.right += change.right * steps;
    changing -= steps;
    cursor += frames;
    const size_t size = sound->samples.size();
    // A loop wraps around here and so ends only by being stopped. An empty one is left alone, as
    // there is nothing to divide by, and counts as over.
    if (sound->loops && cursor >= size && size > 0) cursor %= size;
}

bool Mixer::Voice::Over() const {
    return cursor >= sound->samples.size() || (stopping && changing == 0);
}

int Mixer::Play(std::shared_ptr<const Sound> sound, Gain gain, float fadeSeconds) {
    const std::lock_guard lock(mutex_);
    // Ids begin at 1, which leaves 0 free to mean no voice.
    Voice& voice = voices_.emplace_back(Voice{++lastId_, std::move(sound)});
    if (fadeSeconds > 0) {
        voice.ChangeTo(gain, fadeSeconds);
    } else {
        voice.gain = gain;
    }
    return voice.id;
}

void Mixer::SetGain(int id, Gain gain) {
    const std::lock_guard lock(mutex_);
    Voice* voice = Find(id);
    // A voice that is stopping is left out, since a new ramp would replace its fade and keep it
    // from falling silent.
    if (voice && !voice->stopping) voice->ChangeTo(gain, 0.02f);
}

void Mixer::Stop(int id, float fadeSeconds) {
    const std::lock_guard lock(mutex_);
    if (Voice* voice = Find(id)) {
        voice->stopping = true;
        voice->ChangeTo({0, 0}, fadeSeconds);
    }
}

bool Mixer::IsPlaying(int id) const {
    const std::lock_guard lock(mutex_);
    return std::any_of(voices_.begin(), voices_.end(),
                       [id](const Voice& voice) { return voice.id == id && !voice.stopping; });
}

std::optional<double> Mixer::Position(int id) const {
    const std::lock_guard lock(mutex_);
    const auto found = std::find_if(voices_.begin(), voices_.end(),
                                    [id](const Voice& voice) { return voice.id == id; });
    if (found == voices_.end()) return std::nullopt;
    return static_cast<double>(found->cursor) / kSampleRate;
}

void Mixer::Mix(float* stereo, size_t frames) {
    std::fill_n(stereo, frames * 2, 0.0f);
    const std::lock_guard lock(mutex_);
    for (Voice& voice : voices_) {
        // Asked again for each frame, as a voice may end within the buffer; the rest then stays as
        // the others left it.
        for (size_t i = 0; i < frames && !voice.Over(); ++i) {
            const float sample = voice.sound->samples[voice.cursor] / 32768.0f;
            stereo[2 * i] += sample * voice.gain.left;
            stereo[2 * i + 1] += sample * voice.gain.right;
            voice.Skip(1);
        }
    }
    DropEnded();
    std::transform(stereo, stereo + frames * 2, stereo, Soft);
}

void Mixer::Skip(double seconds) {
    const std::lock_guard lock(mutex_);
    for (Voice& voice : voices_) voice.Skip(static_cast<size_t>(seconds * kSampleRate));
    DropEnded();
}

// Takes no lock, so the caller must hold mutex_. The pointer holds only until voices_ changes.
Mixer::Voice* Mixer::Find(int id) {
    const auto found = std::find_if(voices_.begin(), voices_.end(),
                                    [id](const Voice& voice) { return voice.id == id; });
    return found == voices_.end() ? nullptr : &*found;
}

void Mixer::DropEnded() {
    std::erase_if(voices_, [](const Voice& voice) { return voice.Over(); });
}

}  // namespace grindle
