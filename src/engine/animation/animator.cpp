/*
 * Drives a skeleton from the animator states: while enabled, each animation step of the frame
 * advances the states by the frame's time and shows their pose on the bones.
 */
#include "engine/animation/animator.h"

#include "engine/frame/engine.h"

namespace grindle {

void Animator::Rebind() {
    SetController(Controller());
}

void Animator::SetController(std::shared_ptr<const AnimatorController> controller) {
    // The bones go back to rest first, or the last pose would become their new rest.
    if (Controller()) skeleton_.Show(SkeletonPose(Controller()->bones.size()));
    // The base takes the controller first, because the next line asks it for the bones.
    AnimatorStates::SetController(std::move(controller));
    skeleton_ = Controller() ? Skeleton(Object(), Controller()->bones) : Skeleton();
}

void Animator::Advance(float seconds) {
    AnimatorStates::Advance(seconds);
    skeleton_.Show(Shown());
}

void Animator::OnCreate() {
    if (controller) SetController(controller);
}

void Animator::OnEnable() {
    GetEngine().At(FrameStep::Animation).Add(Bind<&Animator::Animate>(this));
}

void Animator::OnDisable() {
    GetEngine().At(FrameStep::Animation).Remove(Bind<&Animator::Animate>(this));
}

void Animator::Animate() {
    Advance(GetEngine().time.delta);
}

}  // namespace grindle
