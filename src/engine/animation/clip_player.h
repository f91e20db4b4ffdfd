#pragma once

#include <memory>
#include <string_view>

#include "engine/animation/animator_controller.h"
#include "engine/animation/skeleton.h"
#include "engine/objects/component.h"

namespace grindle {

// Plays single clips on the model below its object, without any states.
class ClipPlayer : public Component {
  public:
    // The clips come from a controller; the first is the one that plays when nobody names one.
    void SetClips(std::shared_ptr<const AnimatorController> clips);
    const AnimationClip* Clip() const { return clip_; }

    // False when there is no such clip. With no name it plays the last one again.
    bool Play(std::string_view name = {});
    void Stop() { playing_ = false; }
    bool IsPlaying() const { return playing_; }

    // Shows a moment of a clip, whatever is playing.
    void Sample(const AnimationClip& clip, float seconds);

    void OnEnable() override;
    void OnDisable() override;

  private:
    void Animate();

    std::shared_ptr<const AnimatorController> clips_;
    const AnimationClip* clip_ = nullptr;
    Skeleton skeleton_;
    SkeletonPose pose_;
    float time_ = 0;
    bool playing_ = false;
};

}  // namespace grindle
