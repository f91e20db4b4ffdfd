/*
 * Renders tones, written as text, to 16-bit samples. In the notes a space goes on to the next
 * step, '+' joins notes that sound together, '.' is a rest and '>' slides from one pitch to
 * another. Render works out when a note starts, and AddNote reads a table with one period of the
 * wave at the speed of the pitch, adding the result to a shared float buffer. That buffer grows as
 * needed, but has a fixed length for a loop, where notes wrap around. Only the finished sum is
 * clipped and converted.
 */
#include "engine/audio/tones.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <string_view>

#include "foundation/core/errors.h"

namespace grindle {

namespace {

// Tables have one entry more, equal to the first but for rounding, so that blending an entry with
// its successor works at the end of the period too.
constexpr int kTableSize = 1024;
using Table = std::array<float, kTableSize + 1>;

// One period of a wave, of as few overtones as give it its colour: nothing to alias or hurt.
Table Period(std::initializer_list<float> overtones) {
    Table table{};
    float loudest = 0;
    for (int i = 0; i <= kTableSize; ++i) {
        float harmonic = 1;
        for (const float strength : overtones) {
            table[i] +=
                strength * std::sin(harmonic++ * i * 2 * std::numbers::pi_v<float> / kTableSize);
        }
        loudest = std::max(loudest, std::abs(table[i]));
    }
    // Scales the peak to 1, so that the volume of a tone means the same for waves with few or many
    // overtones.
    for (float& sample : table) sample /= loudest;
    return table;
}

// Noise steps between random levels, a new one in each sample.
Table Noise() {
    Table table;
    // A fixed start makes the noise the same in each run.
    uint32_t random = 1;
    for (float& sample : table) {
        random = random * 1664525 + 1013904223;
        // The upper 24 bits, divided by 2^23, give 0 up to just under 2, and so a level from -1 to
        // just under 1.
        sample = static_cast<float>(random >> 8) / (1 << 23) - 1;
    }
    table.back() = table.front();
    return table;
}

const Table& TableOf(Wave wave) {
    // Must stand in the order of Wave. The tables are built once, on first use, and the language
    // guards that against several threads, which matters as loops are rendered in threads of their
    // own.
    static const std::array<Table, 5> tables{
        Period({1}), Period({1, 0, -1 / 9.0f, 0, 1 / 25.0f}), Period({1, 0.5f, 0.25f, 0.2f}),
        Period({1, 0, 1 / 3.0f, 0, 1 / 5.0f, 0, 1 / 7.0f}), Noise()};
    return tables[static_cast<size_t>(wave)];
}

float Frequency(std::string_view note) {
    // The position of a letter is its distance from C in semitones: E is at 4, F at 5, A at 9. The
    // gaps stand for the sharps, which is why a space as a note has to be refused below.
    constexpr std::string_view kNames = "C D EF G A B";
    const size_t semitone = note.empty() ? std::string_view::npos : kNames.find(note[0]);
    const bool sharp = note.size() == 3 && note[1] == '#';
    const int octave = note.size() == (sharp ? 3 : 2) ? note.back() - '0' : -1;
    if (semitone == std::string_view::npos || octave < 0 || octave > 9 || note[0] == ' ') {
        throw ArgumentError("There is no note '" + std::string(note) + "'.");
    }
    // A4 gives 0 and so 440 Hz. C#5 gives 12 + 0 + 1 - 9 = 4, about 554 Hz.
    const int fromA4 = (octave - 4) * 12 + static_cast<int>(semitone) + sharp - 9;
    return 440 * std::exp2(fromA4 / 12.0f);
}

// Empty parts are passed over, so doubled separators neither make a note nor take up a step.
template <class Use>
void ForEachPart(std::string_view text, char separator, Use use) {
    while (!text.empty()) {
        const size_t end = std::min(text.find(separator), text.size());
        if (end > 0) use(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
}

void AddNote(std::vector<float>& sound, size_t start, const Tone& tone, std::string_view note,
             bool loop) {
    const size_t slide = note.find('>');
    const float from = Frequency(note.substr(0, slide));
    const float to = slide == std::string_view::npos ? from : Frequency(note.substr(slide + 1));
    const Table& table = TableOf(tone.wave);
    // A period of noise holds many random levels; read slower it sounds as high as its note.
    const float perSample = kTableSize / (tone.wave == Wave::Noise ? 64.0f : 1.0f) / kSampleRate;

    const size_t count = static_cast<size_t>(tone.length * kSampleRate);
    // The factor per sample that leads from the first pitch to the second over the whole note, so
    // a slide moves evenly in semitones and not in hertz. Without a slide it is 1.
    const float bend = std::pow(to / from, 1.0f / count);
    float pitch = from * perSample;
    float phase = 0;
    for (size_t i = 0; i < count; ++i, pitch *= bend) {
        const float part = static_cast<float>(i) / count;
        // The added 1 keeps an attack of 0 from dividing by zero; the note is then at full
        // strength from its second sample.
        const float rise = std::min(i / (tone.attack * kSampleRate + 1), 1.0f);
        // Full until the part given by hold, then falling to the end. With a hold of 0.5, left is
        // 0.5 at three quarters of the note, and its square makes that 0.25.
        const float left = std::min((1 - part) / (1 - tone.hold), 1.0f);
        const int index = static_cast<int>(phase);
        const float wave = table[index] + (table[index + 1] - table[index]) * (phase - index);
        const size_t at = start + i;
        // Grows by a quarter of a second beyond what is needed, so that it does not resize for
        // each sample.
        if (!loop && at >= sound.size()) sound.resize(at + kSampleRate / 4);
        // In a loop, what rings past the end is added at the start, so that the seam is not heard
        // as a cut.
        sound[loop ? at % sound.size() : at] += wave * rise * left * left * tone.volume;
        phase += pitch;
        while (phase >= kTableSize) phase -= kTableSize;
    }
}

}  // namespace

std::vector<int16_t> Render(std::span<const Tone> tones, float loopSeconds) {
    const bool loop = loopSeconds > 0;
    std::vector<float> sound(static_cast<size_t>(loopSeconds * kSampleRate));
    for (const Tone& tone : tones) {
        // Tones start over from their own delay and so lie on top of each other, whereas the
        // repeats of one tone follow on: four steps of 0.5 put the second round 2 seconds later.
        float time = tone.delay;
        for (int round = 0; round < tone.repeat; ++round) {
            ForEachPart(tone.notes, ' ', [&](std::string_view chord) {
                const auto start = static_cast<size_t>(time * kSampleRate);
                // Moved on before the test for a rest, as a rest takes its step too.
                time += tone.step;
                if (chord == ".") return;
                ForEachPart(chord, '+', [&](std::string_view note) {
                    AddNote(sound, start, tone, note, loop);
                });
            });
        }
    }
    while (!loop && !sound.empty() && sound.back() == 0) sound.pop_back();
    std::vector<int16_t> samples(sound.size());
    std::transform(sound.begin(), sound.end(), samples.begin(), [](float sample) {
        // Notes that add up to more than 1 are clipped first, as they would not fit into 16 bits.
        return static_cast<int16_t>(std::clamp(sample, -1.0f, 1.0f) * 32767);
    });
    return samples;
}

}  // namespace grindle
