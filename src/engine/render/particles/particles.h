#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <random>
#include <vector>

#include "engine/render/colour.h"
#include "engine/render/view/draw_list.h"

namespace grindle {

// How an effect of many small lights or puffs behaves. Lengths in units, times in seconds.
struct ParticleStyle {
    float duration = 1;  // of the emission
    bool looping = false;
    float rate = 0;  // born each second
    int burst = 0;   // born at the start of each round
    float lifetime = 1;
    float speed = 2;
    float spread = 0.5f;  // 0: all straight up; 1: every way
    float radius = 0;     // of the disc in which they are born
    float gravity = 0;
    float startSize = 0.2f;
    float endSize = 0;
    Colour startColour;
    Colour endColour{1, 1, 1, 0};
    bool glow = true;
    float softness = 0.5f;  // 0: discs with a clear edge
};

// One effect that runs. It needs no window: whoever waits for its end gets it there too.
class Particles {
  public:
    explicit Particles(const ParticleStyle& style, uint32_t seed = 1);

    void Play();
    // No new ones are born; those that live end in their time.
    void Stop() { playing_ = false; }
    void Clear();

    bool Playing() const { return playing_; }
    bool Alive() const { return playing_ || !particles_.empty(); }
    size_t Count() const { return particles_.size(); }

    ParticleStyle& Style() { return style_; }

    // Born at the origin; those that live keep their own way.
    void Update(float seconds, glm::vec3 origin);
    void Draw(DrawList& list) const;

  private:
    struct Particle {
        glm::vec3 position;
        glm::vec3 velocity;
        float age;
    };

    float Random() { return std::uniform_real_distribution<float>(0, 1)(random_); }
    void Emit(glm::vec3 origin);

    ParticleStyle style_;
    std::minstd_rand random_;
    std::vector<Particle> particles_;
    bool playing_ = false;
    float time_ = 0;    // in this round
    float unborn_ = 0;  // part of the next one
};

}  // namespace grindle
