#pragma once

#include "gameui/cards/character_card_ui.h"
#include "gameui/rewards/abstract_reward_card.h"

namespace grindle {

// Copies of a weapon card, on their way to its next level.
class CharacterCardRewardCard : public AbstractRewardCard {
  public:
    CharacterCardUi* cardUi = nullptr;
    Label* cardsGainedTxt = nullptr;
    SceneObject* readyToLevelUp = nullptr;
    SceneObject* newCardGO = nullptr;
    std::string alreadyReadyToLevelUpSound;  // when these copies change nothing about that

    Routine PopulateAnimated(std::shared_ptr<const RewardingStep> step) override;

    static constexpr auto Fields() {
        using C = CharacterCardRewardCard;
        return FieldsOf<&C::cardUi, &C::cardsGainedTxt, &C::readyToLevelUp, &C::newCardGO,
                        &C::alreadyReadyToLevelUpSound>(AbstractRewardCard::Fields());
    }

  protected:
    Routine Celebrate(std::shared_ptr<const RewardingStep> step) override;
};

}  // namespace grindle
