#pragma once

#include "engine/ui/controls/toggle.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

// A toggle that does not play its animations but moves them to where they belong: to their end
// while it is on, or out of order, and to their start otherwise. They last one second.
class AnimSequencerToggle : public Toggle {
  public:
    struct AnimationStates {
        UIAnimSequencer* Selected = nullptr;
        UIAnimSequencer* Disabled = nullptr;

        static constexpr auto Fields() {
            return FieldsOf<&AnimationStates::Selected, &AnimationStates::Disabled>();
        }
    };

    float ForwardsTimeScale = 1;
    float BackwardsTimeScale = 1;
    AnimationStates States;

    void OnCreate() override;
    void OnWake() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using T = AnimSequencerToggle;
        return FieldsOf<&T::ForwardsTimeScale, &T::BackwardsTimeScale, &T::States>(
            Toggle::Fields());
    }

  private:
    void Move(UIAnimSequencer* sequencer, bool on) const;
};

}  // namespace grindle
