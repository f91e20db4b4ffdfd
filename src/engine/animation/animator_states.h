#pragma once

#include <memory>
#include <vector>

#include "engine/animation/animator_controller.h"

namespace grindle {

// Goes through the states of a controller and gives the pose that they show. The same settings and
// times always lead to the same pose, with or without a window.
class AnimatorStates {
  public:
    // Starts with another controller. With none, no bone moves and all else is ignored.
    void SetController(std::shared_ptr<const AnimatorController> controller);
    const std::shared_ptr<const AnimatorController>& Controller() const { return controller_; }

    // Parameters go by name or by its hash. One that the controller does not have is ignored; a
    // trigger stays set until a way was taken because of it.
    void SetFloat(uint32_t parameter, float value);
    void SetInteger(uint32_t parameter, int value) { SetFloat(parameter, value); }
    void SetBool(uint32_t parameter, bool value) { SetFloat(parameter, value); }
    void SetTrigger(uint32_t parameter) { SetFloat(parameter, 1); }
    void SetFloat(std::string_view name, float value) { SetFloat(NameHash(name), value); }
    void SetInteger(std::string_view name, int value) { SetFloat(NameHash(name), value); }
    void SetBool(std::string_view name, bool value) { SetFloat(NameHash(name), value); }
    void SetTrigger(std::string_view name) { SetFloat(NameHash(name), 1); }
    float Get(uint32_t parameter) const;

    size_t Layers() const { return layers_.size(); }
    // The hash of the name of the state that a layer is in, or fades to.
    uint32_t State(size_t layer) const;

    void Advance(float seconds);
    // The pose that is shown, with an entry for each of the controller's bones.
    const SkeletonPose& Shown() const { return pose_; }

  private:
    struct Layer {
        size_t state;
        float time = 0;  // of its clip
        float fade = 0;  // seconds left, of so many
        float fadeLength = 0;
        SkeletonPose from;  // what was shown when the fade began
        SkeletonPose shown;
    };
    const AnimatorController::State& StateOf(size_t layer) const;
    float SpeedOf(const AnimatorController::State& state) const;
    bool MayGo(const AnimatorController::Way& way, size_t layer) const;
    const AnimatorController::Way* NextWay(size_t layer) const;
    void Go(const AnimatorController::Way& way, Layer& layer);
    void ShowLayer(size_t layer);

    std::shared_ptr<const AnimatorController> controller_;
    std::vector<float> values_;
    std::vector<size_t> used_;  // triggers that led somewhere in this step
    std::vector<Layer> layers_;
    SkeletonPose pose_;
};

}  // namespace grindle
