/*
 * Silences the listed particles and clips at the start, then sets them all going together after a
 * single random wait of at most MaxDelay seconds.
 */
#include "worldview/views/parts/effect_delays.h"

#include "engine/frame/engine.h"

namespace grindle {

void RandomEmitDelay::OnStart() {
    for (ParticleSystem* particles : delayParticles) {
        if (!particles) continue;
        particles->Stop(false);
        particles->Clear(false);
    }
    for (ClipPlayer* animation : delayAnimations) {
        if (animation) animation->Stop();
    }
    StartRoutine(EnableAfterDelay(GetEngine().chance.Range(0.0f, MaxDelay)));
}

Routine RandomEmitDelay::EnableAfterDelay(float delay) const {
    co_await Seconds{delay};
    for (ParticleSystem* particles : delayParticles) {
        if (particles) particles->Play(false);
    }
    for (ClipPlayer* animation : delayAnimations) {
        // A clip that is disabled when the wait ends stays stopped.
        if (animation && animation->Enabled()) animation->Play();
    }
}

}  // namespace grindle
