#pragma once

#include <vector>

#include "engine/animation/clip_player.h"
#include "engine/objects/fields.h"
#include "engine/render/stage/particle_system.h"

namespace grindle {

// Holds some parts of an effect back for a random time, so that several of them do not move as one.
class RandomEmitDelay : public Component {
  public:
    float MaxDelay = 2;  // in seconds
    std::vector<ParticleSystem*> delayParticles;
    std::vector<ClipPlayer*> delayAnimations;

    void OnStart() override;

    static constexpr auto Fields() {
        using R = RandomEmitDelay;
        return FieldsOf<&R::MaxDelay, &R::delayParticles, &R::delayAnimations>();
    }

  private:
    Routine EnableAfterDelay(float delay) const;
};

// Ends its object so many seconds after it was made.
class DeadTime : public Component {
  public:
    float deadTime = 0;

    void OnWake() override { Object().DestroyAfter(deadTime); }

    static constexpr auto Fields() { return FieldsOf<&DeadTime::deadTime>(); }
};

}  // namespace grindle
