#include "worldview/views/parts/pooled_parts.h"

#include "engine/frame/engine.h"

namespace grindle {

// The effect waits for all its particles, also for those that come last.
void CustomPooledParticle::OnWake() {
    for (ParticleSystem* system : SpawnOnStop) system->Object().SetActive(true);
    PooledParticle::OnWake();
}

void CustomPooledParticle::OnPoolAwake() {
    PooledParticle::OnPoolAwake();
    for (ParticleSystem* system : SpawnOnStop) system->Object().SetActive(false);
}

void CustomPooledParticle::Stop() {
    for (ParticleSystem* system : InstantClears) system->Clear();
    PooledParticle::Stop();
    for (ParticleSystem* system : SpawnOnStop) system->Object().SetActive(true);
}

void IgnoreTimescaleParticle::OnWake() {
    std::vector<ParticleSystem*> systems;
    Object().FindAll(systems);
    for (ParticleSystem* system : systems) system->style.realTime = true;
}

// The sound waits for a frame: by then whoever took the object has put it into its place.
Routine SoundForPooledGO::Play() {
    co_await NextFrame{};
    if (!SoundEvent.empty()) GetEngine().audio.Post(SoundEvent, &Object());
}

}  // namespace grindle
