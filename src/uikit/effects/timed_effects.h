#pragma once

#include <string>
#include <vector>

#include "engine/animation/animator.h"

namespace grindle {

class ParticleSystem;

// Sets parameters of an animator by their names, once, some time after its object
// appears.
class TriggerAnimationAfterTime : public Component {
  public:
    Animator* anim = nullptr;
    float afterTime = 0;
    std::string animationTrigger;
    std::string animationBool;
    bool animationBoolValue = false;
    std::string animationFloat;
    float animationFloatValue = 0;

    void OnStart() override { StartRoutine(Wait()); }

    static constexpr auto Fields() {
        using T = TriggerAnimationAfterTime;
        return FieldsOf<&T::anim, &T::afterTime, &T::animationTrigger, &T::animationBool,
                        &T::animationBoolValue, &T::animationFloat, &T::animationFloatValue>();
    }

  private:
    Routine Wait();
};

// Takes its object out of the parent some time after it was switched on, for effects that outlive
// what they came from.
class UnParentAfterDelay : public Component {
  public:
    float delay = 1;

    void OnEnable() override { StartRoutine(Wait()); }
    void OnDisable() override { StopRoutines(); }

    static constexpr auto Fields() { return FieldsOf<&UnParentAfterDelay::delay>(); }

  private:
    Routine Wait();
};

// Ends its object, or switches it off, with the last particle on it and below it.
class ParticleDestroyOnComplete : public Component {
  public:
    bool destroy = false;

    void OnWake() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&ParticleDestroyOnComplete::destroy>(); }

  private:
    std::vector<Weak<ParticleSystem>> particleSystems_;
};

}  // namespace grindle
