/*
 * Adds an animator and a view animator to an object, holds the chosen pose with them, and removes
 * both when the object goes back to its pool.
 */
#include "gameui/heroes/animation_adder.h"

#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void AnimationAdder::SetupPose() {
    addedAnimator_ = &AddMissingComponent<Animator>(Object());
    addedAnimator_->SetController(overrideController);
    viewAnim_ = &AddMissingComponent<EntitySkinViewAnimator>(Object());
    if (Object().Active()) ShowPose();
}

void AnimationAdder::ShowPose() {
    // OnEnable may come before SetupPose or after OnPoolSleep, when there is nothing to pose.
    if (!viewAnim_ || !addedAnimator_) return;
    viewAnim_->SetAnimator(*addedAnimator_.Get());
    viewAnim_->SetPoseMode(pose);
}

void AnimationAdder::OnPoolSleep() {
    if (Animator* animator = std::exchange(addedAnimator_, nullptr).Get()) animator->Remove();
    if (auto* viewAnim = std::exchange(viewAnim_, nullptr).Get()) viewAnim->Remove();
}

}  // namespace grindle
