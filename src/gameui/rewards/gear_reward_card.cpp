/*
 * Shows a won weapon with its new count of copies and lasts until the intro has stopped playing.
 */
#include "gameui/rewards/gear_reward_card.h"

#include <algorithm>

#include "meta/economy/rewarding_steps.h"

namespace grindle {

Routine GearRewardCard::PopulateAnimated(std::shared_ptr<const RewardingStep> step) {
    const auto* gained = dynamic_cast<const RewardingCharacterCardGainedStep*>(step.get());
    if (gearPanel && gained && gained->CardGained) {
        // A level of 0 before the gain is passed as 1; 3 copies held and 2 won are passed as 5.
        gearPanel->Populate(*gained->CardGained, std::max(1, gained->CardLevelBefore),
                            gained->CardCountBefore + gained->CardCountGained);
    }
    while (introAnimation && introAnimation->IsPlaying()) co_await NextFrame{};
}

}  // namespace grindle
