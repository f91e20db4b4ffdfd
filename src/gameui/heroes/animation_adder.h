#pragma once

#include "engine/animation/animator.h"
#include "gameui/heroes/entity_skin_view_animator.h"
#include "scenekit/pools/poolable.h"

namespace grindle {

// Lets a thing without any motion of its own hold a pose for as long as it is wanted: a weapon that
// is drawn for its icon.
class AnimationAdder : public Component, public IPoolableScenoObject {
  public:
    std::shared_ptr<const AnimatorController> overrideController;
    EntitySkinViewAnimator::PoseMode pose = EntitySkinViewAnimator::PoseMode::POSING;

    // Shows the pose; on an inactive object once that is switched on.
    void SetupPose();

    void OnEnable() override { ShowPose(); }
    void OnPoolSleep() override;

    static constexpr auto Fields() {
        return FieldsOf<&AnimationAdder::overrideController, &AnimationAdder::pose>();
    }

  private:
    void ShowPose();

    Weak<Animator> addedAnimator_;
    Weak<EntitySkinViewAnimator> viewAnim_;
};

}  // namespace grindle
