/*
 * Recognises Ogg files by their start and turns a clip's Vorbis sound into 16-bit mono samples at
 * kSampleRate. SoundDecoder reads the headers when it is made, and Decode then runs the remaining
 * packets through libvorbis into floats, which DecodeSound resamples by linear interpolation. When
 * the headers cannot be read, ready_ stays false, Decode returns nothing and DecodeSound gives
 * null.
 */
#include "engine/video/video_clip.h"

#include <vorbis/codec.h>

#include <algorithm>
#include <cmath>
#include <string_view>

#include "engine/audio/sound_book.h"
#include "engine/video/ogg_track.h"

namespace grindle {

namespace {

// The stages of the decoder, each made from the one before it.
class SoundDecoder {
  public:
    explicit SoundDecoder(const std::vector<uint8_t>& file) : track_(file, "\x01vorbis") {
        vorbis_info_init(&info_);
        vorbis_comment_init(&comment_);
        // A Vorbis stream starts with three header packets: identification, comment and setup.
        for (int header = 0; header < 3; ++header) {
            ogg_packet* packet = track_.Next();
            if (!packet || vorbis_synthesis_headerin(&info_, &comment_, packet) != 0) return;
        }
        ready_ = vorbis_synthesis_init(&state_, &info_) == 0;
        if (ready_) vorbis_block_init(&state_, &block_);
    }
    ~SoundDecoder() {
        // Without ready_ there is no usable block_ or state_ to clear. Both go before info_, to
        // which state_ points.
        if (ready_) {
            vorbis_block_clear(&block_);
            vorbis_dsp_clear(&state_);
        }
        vorbis_comment_clear(&comment_);
        vorbis_info_clear(&info_);
    }
    SoundDecoder(const SoundDecoder&) = delete;
    SoundDecoder& operator=(const SoundDecoder&) = delete;

    // All of the sound, its channels together.
    std::vector<float> Decode() {
        std::vector<float> samples;
        while (ogg_packet* packet = ready_ ? track_.Next() : nullptr) {
            // A packet that cannot be decoded as sound is left out, and the next one is tried.
            if (vorbis_synthesis(&block_, packet) != 0) continue;
            vorbis_synthesis_blockin(&state_, &block_);
            float** channels = nullptr;
            while (const int count = vorbis_synthesis_pcmout(&state_, &channels)) {
                for (int i = 0; i < count; ++i) {
                    float sum = 0;
                    for (int channel = 0; channel < info_.channels; ++channel) {
                        sum += channels[channel][i];
                    }
                    samples.push_back(sum / static_cast<float>(info_.channels));
                }
                // Marks the samples as consumed; otherwise vorbis_synthesis_pcmout would offer
                // them again and the loop would not end.
                vorbis_synthesis_read(&state_, count);
            }
        }
        return samples;
    }
    double Rate() const { return static_cast<double>(info_.rate); }

  private:
    OggTrack track_;
    vorbis_info info_;
    vorbis_comment comment_;
    vorbis_dsp_state state_;
    vorbis_block block_;
    bool ready_ = false;
};

}  // namespace

bool VideoClip::IsOne(const std::vector<uint8_t>& file) {
    constexpr std::string_view kStart = "OggS";
    return file.size() > kStart.size() && std::equal(kStart.begin(), kStart.end(), file.begin());
}

std::shared_ptr<const Sound> VideoClip::DecodeSound() const {
    SoundDecoder decoder(file_);
    const std::vector<float> samples = decoder.Decode();
    if (samples.empty()) return nullptr;
    const auto sound = std::make_shared<Sound>();
    const double step = decoder.Rate() / kSampleRate;
    // This length keeps before + 1 inside the samples: 101 of them with a step of 2 make 50, and
    // the last reads 98 and 99.
    sound->samples.resize(static_cast<size_t>(static_cast<double>(samples.size() - 1) / step));
    for (size_t i = 0; i < sound->samples.size(); ++i) {
        const double place = static_cast<double>(i) * step;
        const auto before = static_cast<size_t>(place);
        // Place 2.25 takes three quarters of sample 2 and one quarter of sample 3.
        const float sample = std::lerp(samples[before], samples[before + 1],
                                       static_cast<float>(place - std::floor(place)));
        sound->samples[i] = static_cast<int16_t>(32767 * std::clamp(sample, -1.0f, 1.0f));
    }
    return sound;
}

}  // namespace grindle
