#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace grindle {

constexpr int kSampleRate = 44100;

enum class Wave { Sine, Triangle, Organ, Square, Noise };

// A row of notes on a simple instrument: what all sounds of the game are made of.
struct Tone {
    Wave wave = Wave::Sine;
    // Notes, each a step after the last: "C4 F#5 . C4+E4+G4 A5>A6" holds two notes, a rest, a chord
    // and a slide. For noise the pitch is how fine it is.
    std::string notes;
    float step = 0.1f;
    float length = 0.2f;  // of one note, until it has faded
    float attack = 0.004f;
    float hold = 0;  // the part of the length before it begins to fade
    float volume = 0.5f;
    float delay = 0;
    int repeat = 1;
};

// Makes one channel of sound. A loop lasts exactly so many seconds, and what rings on at its end is
// heard at its start; 0 for a sound that ends by itself. Throws on a note that does not exist.
std::vector<int16_t> Render(std::span<const Tone> tones, float loopSeconds = 0);

}  // namespace grindle
