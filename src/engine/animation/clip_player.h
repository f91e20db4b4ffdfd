#pragma once

#include <memory>
#include <string_view>

#include "engine/animation/animator_controller.h"
#include "engine/animation/skeleton.h"
#include "engine/objects/fields.h"

namespace grindle {

// Plays single clips on the model below its object, without any states.
class ClipPlayer : public Component {
  public:
    std::shared_ptr<const AnimatorController> clips;  // that it begins with

    // The clips come from a controller; the first is the one that plays when nobody names one.
    void SetClips(std::shared_ptr<const AnimatorController> clips);
    // A clip by its name; null when there is none.
    const AnimationClip* Clip(std::string_view name = {}) const;

    // Starts a clip; false when there is none such. Without a name the last one plays again.
    bool Play(std::string_view name = {});
    void Stop() { playing_ = false; }
    bool IsPlaying() const { return playing_; }

    // Shows a moment of a clip, whatever is playing.
    void Sample(const AnimationClip& clip, float seconds);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    static constexpr auto Fields() { return FieldsOf<&ClipPlayer::clips>(); }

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
