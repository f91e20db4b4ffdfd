#pragma once

#include "engine/animation/animator_states.h"
#include "engine/animation/skeleton.h"
#include "engine/objects/fields.h"

namespace grindle {

// Moves the bones of the model below its object as the states of a controller show them, once a
// frame between the updates and the late updates: what a late update does to a bone is seen. The
// object itself is never moved.
class Animator : public Component, public AnimatorStates {
  public:
    std::shared_ptr<const AnimatorController> controller;  // that it begins with

    // Finds the bones below its object anew, as they stand now, and starts the controller again.
    void Rebind();
    void SetController(std::shared_ptr<const AnimatorController> controller);
    // The animation goes on by so much at once.
    void Advance(float seconds);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    static constexpr auto Fields() { return FieldsOf<&Animator::controller>(); }

  private:
    void Animate();

    Skeleton skeleton_;
};

}  // namespace grindle
