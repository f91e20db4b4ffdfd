#pragma once

#include <random>
#include <vector>

#include "engine/objects/fields.h"
#include "engine/render/stage/drawable.h"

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
    bool glow = true;       // adds its light instead of covering
    float softness = 0.5f;  // 0: discs with a clear edge
    bool realTime = false;  // does not follow the speed of the game

    static constexpr auto Fields() {
        using S = ParticleStyle;
        return FieldsOf<&S::duration, &S::looping, &S::rate, &S::burst, &S::lifetime, &S::speed,
                        &S::spread, &S::radius, &S::gravity, &S::startSize, &S::endSize,
                        &S::startColour, &S::endColour, &S::glow, &S::softness, &S::realTime>();
    }
};

// Particles that are born where its object is, and then go their own way. An effect is often a tree
// of these; the whole tree is played, stopped and cleared together unless only this one is asked
// for. They live and end without a window, too: pools wait for that.
class ParticleSystem : public Drawable {
  public:
    ParticleStyle style;
    bool playOnStart = true;  // whenever it is switched on

    void Play(bool withChildren = true);
    // No new particles are born; those that live end in their time.
    void Stop(bool withChildren = true);
    void Clear(bool withChildren = true);

    bool Playing() const { return playing_; }
    bool Alive(bool withChildren = true) const;
    size_t Count() const { return particles_.size(); }

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    void Draw(DrawList& list) override;

    static constexpr auto Fields() {
        return FieldsOf<&ParticleSystem::style, &ParticleSystem::playOnStart>();
    }

  private:
    struct Particle {
        glm::vec3 position;
        glm::vec3 velocity;
        float age;
    };

    float Random() { return std::uniform_real_distribution<float>(0, 1)(random_); }
    void Begin();
    void Emit(glm::vec3 origin);
    void Move(float seconds);

    std::minstd_rand random_;
    std::vector<Particle> particles_;
    bool playing_ = false;
    float time_ = 0;    // in this round
    float unborn_ = 0;  // part of the next one
    bool newRound_ = false;
};

}  // namespace grindle
