#pragma once

#include <string>

#include "scenekit/pools/pooled_particle.h"

namespace grindle {

// An effect that ends with another one: some of its particles are gone at once when it is stopped,
// and others only begin then.
class CustomPooledParticle : public PooledParticle {
  public:
    std::vector<ParticleSystem*> InstantClears;
    std::vector<ParticleSystem*> SpawnOnStop;

    void Stop() override;
    void OnWake() override;
    void OnPoolAwake() override;

    static constexpr auto Fields() {
        return FieldsOf<&CustomPooledParticle::InstantClears, &CustomPooledParticle::SpawnOnStop>(
            PooledParticle::Fields());
    }
};

// Lets the particles on and below its object go on when the game is slowed down.
class IgnoreTimescaleParticle : public Component {
  public:
    void OnWake() override;
};

// Is heard whenever its object is taken out of the pool.
class SoundForPooledGO : public Component, public IPoolableScenoObject {
  public:
    std::string SoundEvent;

    void OnPoolAwake() override { StartRoutine(Play()); }

    static constexpr auto Fields() { return FieldsOf<&SoundForPooledGO::SoundEvent>(); }

  private:
    Routine Play();
};

}  // namespace grindle
