#include "scenekit/pools/pooled_particle.h"

#include "scenekit/pools/pooled_sceno_object.h"

namespace grindle {

namespace {

void AddSystems(const SceneObject& object, std::vector<Weak<ParticleSystem>>& systems) {
    for (Component* component : object.Components()) {
        if (auto* system = dynamic_cast<ParticleSystem*>(component)) systems.push_back(system);
    }
    for (const SceneObject* child : object.Children()) {
        if (child->Active()) AddSystems(*child, systems);
    }
}

}  // namespace

void PooledParticle::OnWake() {
    particles_.emplace();
    AddSystems(Object(), *particles_);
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
