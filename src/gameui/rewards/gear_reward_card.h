#pragma once

#include "gameui/rewards/abstract_reward_card.h"

namespace grindle {

// A piece of gear: all that it has to say is in its prototype and its intro.
class GearRewardCard : public AbstractRewardCard {
  public:
    Routine PopulateAnimated(std::shared_ptr<const RewardingStep>) override { co_return; }

    static constexpr auto Fields() { return AbstractRewardCard::Fields(); }
};

}  // namespace grindle
