#include "scenekit/pools/pooled_particle.h"

#include "scenekit/pools/pooled_sceno_object.h"

namespace grindle {

// Particles are looked for everywhere, as parts that are switched off may still get their turn.
void PooledParticle::OnWake() {
    std::vector<ParticleSystem*> systems;
    Object().FindAll(systems, SceneObject::Search::All);
    particles_.emplace(systems.begin(), systems.end());
}

void PooledParticle::Stop() {
    AutoRelease = true;
    if (!particles_) return Destroy();
    for (const Weak<ParticleSystem>& system : *particles_) {
        if (system && system->Playing()) system->Stop(false);
    }
}

void PooledParticle::OnPoolAwake() {
    if (!particles_) return;
    for (const Weak<ParticleSystem>& system : *particles_) {
        if (system && system->Running() && !system->Playing()) system->Play(false);
    }
}

void PooledParticle::OnLateUpdate() {
    if (!AutoRelease) return;
    for (const Weak<ParticleSystem>& system : *particles_) {
        if (system && system->Alive(false)) return;
    }
    Destroy();
}

void PooledParticle::Destroy() {
    if (auto* pooled = Object().Get<PooledScenoObject>()) {
        pooled->Release();
    } else {
        Object().Destroy();
    }
}

}  // namespace grindle
