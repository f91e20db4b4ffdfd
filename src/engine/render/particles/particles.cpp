/*
 * Moves, ages, spawns and draws the particles of one effect. Play starts a round and puts its
 * burst into unborn_, a count with fractions that Update fills at the style's rate and empties
 * through Emit, one particle for each whole unit. Stop ends the births alone, so Update has to go
 * on for as long as Alive holds.
 */
#include "engine/render/particles/particles.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>

namespace grindle {

Particles::Particles(const ParticleStyle& style, uint32_t seed) : style_(style), random_(seed) {}

void Particles::Play() {
    playing_ = true;
    time_ = 0;
    unborn_ = static_cast<float>(style_.burst);
}

void Particles::Clear() {
    particles_.clear();
    playing_ = false;
}

void Particles::Emit(glm::vec3 origin) {
    const float turn = Random() * glm::two_pi<float>();
    // Heights taken evenly spread the directions evenly over the sphere. A spread of 0.5 gives
    // heights from 1 down to 0, which is the upper half.
    const float height = 1 - 2 * style_.spread * Random();
    const float aside = std::sqrt(std::max(0.0f, 1 - height * height));
    const glm::vec3 out(std::cos(turn) * aside, height, std::sin(turn) * aside);
    const float place = Random() * glm::two_pi<float>();
    // The root spreads the places evenly over the disc; without it they would crowd at its centre.
    const float away = std::sqrt(Random()) * style_.radius;
    // A start age of up to 0.3 lifetimes keeps the particles of one burst from all ending at once.
    particles_.push_back({origin + glm::vec3(std::cos(place), 0, std::sin(place)) * away,
                          out * style_.speed * (0.6f + 0.4f * Random()),
                          0.3f * style_.lifetime * Random()});
}

void Particles::Update(float seconds, glm::vec3 origin) {
    for (Particle& particle : particles_) {
        particle.age += seconds;
        particle.velocity.y -= style_.gravity * seconds;
        particle.position += particle.velocity * seconds;
    }
    std::erase_if(particles_, [this](const Particle& p) { return p.age >= style_.lifetime; });

    if (!playing_) return;
    unborn_ += style_.rate * seconds;
    // At a rate of 10 and a step of 0.25 seconds 2.5 are due: two are born and 0.5 waits for the
    // next step.
    for (; unborn_ >= 1; --unborn_) Emit(origin);
    time_ += seconds;
    if (time_ < style_.duration) return;
    if (!style_.looping) return Stop();
    // The excess carries over, so the rounds do not drift with the frame time. The new burst is
    // born in the next Update.
    time_ -= style_.duration;
    unborn_ += static_cast<float>(style_.burst);
}

void Particles::Draw(DrawList& list) const {
    const View& view = list.GetView();
    for (const Particle& particle : particles_) {
        const float t = particle.age / style_.lifetime;
        const float radius = 0.5f * (style_.startSize + (style_.endSize - style_.startSize) * t);
        if (radius <= 0 || !view.Sees(particle.position, radius)) continue;
        list.sprites.SetSpace(view.Facing(particle.position),
                              view.PixelsPerUnit(particle.position));
        list.sprites.Disc({0, 0}, radius,
                          {.colour = Lerp(style_.startColour, style_.endColour, t),
                           .blur = radius * style_.softness,
                           .glow = style_.glow});
    }
}

}  // namespace grindle
