#pragma once

#include "engine/ui/graphics/label.h"
#include "meta/economy/rewarding_group.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

// Tells rewards one after another, each on a card of its own.
class RewardCardsSequence : public Component {
  public:
    Label* card = nullptr;            // the template
    Label* rewardStepName = nullptr;  // the category, above them
    UIAnimSequence* outro = nullptr;
    float NextCardDelay = 1;
    bool OutroEnabled = true;
    bool WaitForOutro = false;

    // None for no rewards. Ends after the last card, and after the outro when that is waited for.
    TaskletPtr StartSequence(std::shared_ptr<RewardingGroup> rewards);

    void OnCreate() override;

    static constexpr auto Fields() {
        using R = RewardCardsSequence;
        return FieldsOf<&R::card, &R::rewardStepName, &R::outro, &R::NextCardDelay,
                        &R::OutroEnabled, &R::WaitForOutro>();
    }

  private:
    Routine ShowSteps(std::shared_ptr<RewardingGroup> rewards);
};

}  // namespace grindle
