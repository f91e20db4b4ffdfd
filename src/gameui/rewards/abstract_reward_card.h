#pragma once

#include "engine/objects/fields.h"
#include "uikit/sequences/shared_ui_anim_sequence.h"

namespace grindle {

class GameConfigHandle;
class RewardingStep;
class RootUI;

// A card that tells what one reward has changed, from the values before to those after it. All of
// it goes by the game's clock, so that it can be hurried.
class AbstractRewardCard : public Component {
  public:
    UIAnimSequence* introAnimation = nullptr;
    SharedUIAnimSequence* sharedIntroAnimation = nullptr;  // for cards without their own

    // Tells the reward, and ends when all of it has been told.
    Routine StartSequence(std::shared_ptr<const RewardingStep> step);
    // Tells all of it, without the card's coming.
    virtual Routine PopulateAnimated(std::shared_ptr<const RewardingStep> step) = 0;

    void OnCreate() override;
    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        return FieldsOf<&AbstractRewardCard::introAnimation,
                        &AbstractRewardCard::sharedIntroAnimation>();
    }

  protected:
    // Shows the dialog of a reward that deserves one, once its card has been seen. Only a row of
    // cards waits for that.
    virtual Routine Celebrate(std::shared_ptr<const RewardingStep>) { co_return; }

    GameConfigHandle* gameConfig_ = nullptr;
    RootUI* ui_ = nullptr;
};

}  // namespace grindle
