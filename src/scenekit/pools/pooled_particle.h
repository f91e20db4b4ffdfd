#pragma once

#include <optional>
#include <vector>

#include "engine/objects/fields.h"
#include "engine/render/stage/particle_system.h"
#include "scenekit/pools/poolable.h"

namespace grindle {

// An effect that goes back to its pool by itself, once the last of its particles is gone.
class PooledParticle : public Component, public IPoolableScenoObject {
  public:
    bool AutoRelease = true;

    // No new particles are born; those that are there live on.
    virtual void Stop();

    void OnWake() override;
    void OnPoolAwake() override;
    void OnPoolSleep() override { AutoRelease = true; }
    void OnLateUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&PooledParticle::AutoRelease>(); }

    // Ends the effect at once: gives the object back, or destroys it when it has no pool.
    virtual void Destroy();

  private:
    std::optional<std::vector<Weak<ParticleSystem>>> particles_;  // known once it has woken
};

}  // namespace grindle
