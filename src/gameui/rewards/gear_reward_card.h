#pragma once

#include "gameui/cards/character_card_ui.h"
#include "gameui/rewards/abstract_reward_card.h"

namespace grindle {

// A weapon that was won, for as long as its intro takes.
class GearRewardCard : public AbstractRewardCard {
  public:
    CharacterCardUi* gearPanel = nullptr;

    Routine PopulateAnimated(std::shared_ptr<const RewardingStep> step) override;

    static constexpr auto Fields() {
        return FieldsOf<&GearRewardCard::gearPanel>(AbstractRewardCard::Fields());
    }
};

}  // namespace grindle
