#pragma once

#include "uikit/sequencer/ui_anim_action.h"

namespace grindle {

// What a sequencer does with one target at one time.
struct UIAnimSequencerStep {
    enum class FlowTypes {
        Append,  // when the longest of the steps before has ended
        Join,    // together with the steps since the last Append
    };

    SceneObject* Target = nullptr;
    FlowTypes Flow = FlowTypes::Append;
    float Delay = 0;
    float Duration = 1;  // of one pass
    grindle::LoopSettings LoopSettings;
    std::vector<std::shared_ptr<UIAnimAction>> Actions;

    UIAnimSequencer* Sequencer = nullptr;  // since it was cached

    void Initialise(UIAnimSequencer& sequencer);
    void Cache(ObjectActionMap& resetMap);
    void Prepare(ObjectActionMap& preparationMap);
    // `time` is when the running group of steps starts, `stride` how long it takes so far.
    void Perform(Sequence& sequence, double& time, double& stride);

    static constexpr auto Fields() {
        using S = UIAnimSequencerStep;
        return FieldsOf<&S::Target, &S::Flow, &S::Delay, &S::Duration, &S::LoopSettings,
                        &S::Actions>();
    }

  private:
    void UpdateTiming(double& time, double& stride) const;
};

}  // namespace grindle
