/*
 * Effects that act later: two wait some seconds in a routine, and one watches its particle systems
 * every frame until none is alive.
 */
#include "uikit/effects/timed_effects.h"

#include <algorithm>

#include "engine/objects/scene_object.h"
#include "engine/render/stage/particle_system.h"

namespace grindle {

Routine TriggerAnimationAfterTime::Wait() {
    // Held weakly, as the animator may be destroyed during the wait; nothing is set then.
    const Weak<Animator> animator(anim);
    co_await Seconds{afterTime};
    if (!animator) co_return;
    if (!animationTrigger.empty()) animator->SetTrigger(animationTrigger);
    if (!animationBool.empty()) animator->SetBool(animationBool, animationBoolValue);
    if (!animationFloat.empty()) animator->SetFloat(animationFloat, animationFloatValue);
}

Routine UnParentAfterDelay::Wait() {
    co_await Seconds{delay};
    Object().SetParent(nullptr);
}

void ParticleDestroyOnComplete::OnWake() {
    std::vector<ParticleSystem*> found;
    Object().FindAll(found);
    particleSystems_ = {found.begin(), found.end()};
}

void ParticleDestroyOnComplete::OnLateUpdate() {
    const auto lives = [](const Weak<ParticleSystem>& system) { return system && system->Alive(); };
    // The systems were gathered once, on waking. If there were none, this is false at once and the
    // object ends in its first late update.
    if (std::any_of(particleSystems_.begin(), particleSystems_.end(), lives)) return;
    if (destroy) {
        Object().Destroy();
    } else {
        Object().SetActive(false);
    }
}

}  // namespace grindle
