#pragma once

#include "engine/objects/fields.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class GameConfigHandle;
class RewardingStep;

// A card that tells what one reward has changed, from the values before to those after it. All of
// it goes by the game's clock, so that it can be hurried.
class AbstractRewardCard : public Component {
  public:
    UIAnimSequence* introAnimation = nullptr;

    // Ends when all of it has been told.
    Routine StartSequence(std::shared_ptr<const RewardingStep> step);

    void OnCreate() override;
    void Inject(Container& scope) override;

    static constexpr auto Fields() { return FieldsOf<&AbstractRewardCard::introAnimation>(); }

  protected:
    virtual Routine PopulateAnimated(std::shared_ptr<const RewardingStep> step) = 0;

    GameConfigHandle* gameConfig_ = nullptr;
};

// For what the code starts, at the pace of the game's clock.
void LeaveToCode(UIAnimSequence* sequence);

}  // namespace grindle
