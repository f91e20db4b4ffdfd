#pragma once

#include <array>

#include "engine/ui/controls/button.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

// A button that shows its states with animations, and may let them end before it counts as clicked.
class AnimSequencerButton : public Button {
  public:
    struct AnimationStates {
        UIAnimSequencer* ClickHeld = nullptr;
        UIAnimSequencer* ClickReleased = nullptr;
        UIAnimSequencer* ClickDisabled = nullptr;  // it is clicked all the same
        UIAnimSequencer* Disabled = nullptr;

        static constexpr auto Fields() {
            using S = AnimationStates;
            return FieldsOf<&S::ClickHeld, &S::ClickReleased, &S::ClickDisabled, &S::Disabled>();
        }
    };

    AnimationStates states;
    float backwardsTimeScale = 1;  // at which a state is left
    bool waitForHeldAnim = false;
    bool waitForReleasedAnim = true;
    Signal<> OnClickImmediate;
    Signal<> OnClickDisabled;

    void OnCreate() override;
    void OnDisable() override;
    void OnClick(const PointerEvent& event) override;

    static constexpr auto Fields() {
        using B = AnimSequencerButton;
        return FieldsOf<&B::states, &B::backwardsTimeScale, &B::waitForHeldAnim,
                        &B::waitForReleasedAnim>(Button::Fields());
    }

  protected:
    void ShowState(ControlState state, bool instant) override;
    void ClearState() override;

  private:
    Routine Click();
    bool IsAnimating() const { return click_ && !click_->Finished(); }
    // Leaves the state that is shown, and enters another or none.
    void Enter(UIAnimSequencer* state);
    std::array<UIAnimSequencer*, 4> AllStates() const;

    UIAnimSequencer* currentState_ = nullptr;
    TaskletPtr click_;
};

}  // namespace grindle
