#pragma once

#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/label.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "gameui/rewards/abstract_reward_card.h"

namespace grindle {

// Copies of a weapon card, on their way to its next level.
class CharacterCardRewardCard : public AbstractRewardCard {
  public:
    EntityPortraitPanel* portrait = nullptr;
    Label* nameTxt = nullptr;
    Label* cardsGainedTxt = nullptr;
    Slider* copies = nullptr;
    Label* copiesTxt = nullptr;
    SceneObject* readyToLevelUp = nullptr;
    SceneObject* newCardGO = nullptr;
    std::string alreadyReadyToLevelUpSound;  // when these copies change nothing about that

    Routine PopulateAnimated(std::shared_ptr<const RewardingStep> step) override;

    static constexpr auto Fields() {
        using C = CharacterCardRewardCard;
        return FieldsOf<&C::portrait, &C::nameTxt, &C::cardsGainedTxt, &C::copies, &C::copiesTxt,
                        &C::readyToLevelUp, &C::newCardGO, &C::alreadyReadyToLevelUpSound>(
            AbstractRewardCard::Fields());
    }

  protected:
    Routine Celebrate(std::shared_ptr<const RewardingStep> step) override;

  private:
    int Copies() const { return copies_; }
    void ShowCopies(int count);

    int copies_ = 0;
    int required_ = 0;  // for the next level; negative when there is none
};

}  // namespace grindle
