#pragma once

#include <memory>

#include "engine/frame/frame_time.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

class RewardingStep;

// A full screen for one reward. It comes, tells what was gained, waits for the player to go on, and
// leaves. Who presses before all is told hurries it; who still holds then goes on at once.
class AbstractRewardScreen : public Component {
  public:
    UIAnimSequencer* introAni = nullptr;
    UIAnimSequencer* outroAni = nullptr;
    bool requiresTapToContinue = true;
    bool canSpeedThrough = true;

    // Shows the reward, and ends when the screen may be taken away.
    Routine StartSequence(std::shared_ptr<const RewardingStep> step);
    // Lets a key lead on, once all is told.
    void GoOn() { pressed_ = introEnded_; }

    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override { hurry_ = nullptr; }

    static constexpr auto Fields() {
        using S = AbstractRewardScreen;
        return FieldsOf<&S::introAni, &S::outroAni, &S::requiresTapToContinue,
                        &S::canSpeedThrough>();
    }

  protected:
    virtual void OnBeforeIntroAni(const RewardingStep&) {}
    virtual Routine PopulateAnimated(std::shared_ptr<const RewardingStep> step) = 0;
    virtual void OnOutroAniStarted() {}

  private:
    bool introEnded_ = false;
    bool pressed_ = false;
    FrameTime::ScaleRequest hurry_;
};

}  // namespace grindle
