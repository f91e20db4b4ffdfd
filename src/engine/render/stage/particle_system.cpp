/*
 * Emits, moves and draws short-lived particles as flat discs that face the viewer. Each update
 * first ages and moves the living ones and then, while playing, adds new ones, so a newborn keeps
 * its birthplace until the next update. Stopping only ends the births; clearing removes the
 * living, too.
 */
#include "engine/render/stage/particle_system.h"

#include <cmath>
#include <glm/gtc/constants.hpp>
#include <utility>

#include "engine/frame/engine.h"

namespace grindle {
namespace {

template <class Visit>
void ForEachSystem(const SceneObject& object, bool withChildren, Visit visit) {
    for (Component* component : object.Components()) {
        if (auto* system = dynamic_cast<ParticleSystem*>(component)) visit(*system);
    }
    if (!withChildren) return;
    for (const SceneObject* child : object.Children()) ForEachSystem(*child, true, visit);
}

}  // namespace

void ParticleSystem::Play(bool withChildren) {
    ForEachSystem(Object(), withChildren, [](ParticleSystem& system) { system.Begin(); });
}

void ParticleSystem::Stop(bool withChildren) {
    ForEachSystem(Object(), withChildren, [](ParticleSystem& system) { system.playing_ = false; });
}

void ParticleSystem::Clear(bool withChildren) {
    ForEachSystem(Object(), withChildren, [](ParticleSystem& system) {
        system.particles_.clear();
        system.playing_ = false;
    });
}

bool ParticleSystem::Alive(bool withChildren) const {
    bool alive = false;
    ForEachSystem(Object(), withChildren, [&](const ParticleSystem& system) {
        alive |= system.playing_ || !system.particles_.empty();
    });
    return alive;
}

void ParticleSystem::Begin() {
    playing_ = true;
    time_ = 0;
    unborn_ = 0;
    newRound_ = true;
}

void ParticleSystem::OnEnable() {
    Drawable::OnEnable();
    if (playOnStart) Begin();
}

// No old particle may show when the effect is switched on again.
void ParticleSystem::OnDisable() {
    Drawable::OnDisable();
    Clear(false);
}

void ParticleSystem::OnUpdate() {
    const FrameTime& time = GetEngine().time;
    const float seconds = style.realTime ? time.realDelta : time.delta;
    // Comes before the check for playing, so that particles left after a stop still live out their
    // time.
    Move(seconds);
    if (!playing_) return;
    const float share = GetEngine().stage.quality.particles;
    // A burst may be a single flash, which has to be seen.
    if (std::exchange(newRound_, false)) unborn_ += std::ceil(style.burst * share);
    // The fraction left over waits for later updates: a rate of 30 at a share of 1 and 0.016
    // seconds adds up to 0.48, 0.96, 1.44, so the third update emits one and keeps 0.44.
    unborn_ += style.rate * share * seconds;
    for (; unborn_ >= 1; --unborn_) Emit(Object().transform.Position());
    time_ += seconds;
    if (time_ < style.duration) return;
    playing_ = style.looping;
    // Keeps the overshoot: 2.01 seconds into a round of 2, the next one begins at 0.01.
    time_ -= style.duration;
    newRound_ = true;
}

void ParticleSystem::Emit(glm::vec3 origin) {
    const float turn = Random() * glm::two_pi<float>();
    // With Random from 0 to 1, a spread of 0 sends particles straight up, 0.5 over the upper half
    // of a sphere and 1 over the whole.
    const float height = 1 - 2 * style.spread * Random();
    const float aside = std::sqrt(std::max(0.0f, 1 - height * height));
    const glm::vec3 out(std::cos(turn) * aside, height, std::sin(turn) * aside);
    const float place = Random() * glm::two_pi<float>();
    // The root spreads births evenly over the disc: a quarter of them fall within half the radius,
    // a quarter of the area.
    const float away = std::sqrt(Random()) * style.radius;
    // Starts up to 0.3 of a lifetime old, so that a burst does not vanish all at once.
    particles_.push_back({origin + glm::vec3(std::cos(place), 0, std::sin(place)) * away,
                          out * style.speed * (0.6f + 0.4f * Random()),
                          0.3f * style.lifetime * Random()});
}

void ParticleSystem::Move(float seconds) {
    for (Particle& particle : particles_) {
        particle.age += seconds;
        particle.velocity.y -= style.gravity * seconds;
        particle.position += particle.velocity * seconds;
    }
    std::erase_if(particles_, [this](const Particle& p) { return p.age >= style.lifetime; });
}

void ParticleSystem::Draw(DrawList& list) {
    const View& view = list.GetView();
    for (const Particle& particle : particles_) {
        const float t = particle.age / style.lifetime;
        // Sizes are diameters, hence the half.
        const float radius = 0.5f * (style.startSize + (style.endSize - style.startSize) * t);
        if (radius <= 0 || !view.Sees(particle.position, radius)) continue;
        list.sprites.SetSpace(view.Facing(particle.position),
                              view.PixelsPerUnit(particle.position));
        list.sprites.Disc({0, 0}, radius,
                          {.colour = Lerp(style.startColour, style.endColour, t),
                           .blur = radius * style.softness,
                           .glow = style.glow});
    }
}

}  // namespace grindle
