#pragma once

#include "meta/economy/rewarding_group.h"
#include "tour/tour_stage.h"

namespace grindle {

void Pay(uint32_t currency, int amount, RewardingGroup& rewards);

// All that a match can bring, but for a newcomer.
std::shared_ptr<RewardingGroup> RewardMatch(PlayerProfile& profile, TourData data, int xp);

}  // namespace grindle
