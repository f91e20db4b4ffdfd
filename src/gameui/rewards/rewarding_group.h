#pragma once

#include <string>
#include <vector>

namespace grindle {

// One thing that an event has changed for the player.
struct RewardingStep {
    std::string Name;
    std::string CategoryName;
};

// What a match, a chest or a new level has brought, in the order in which it is told.
struct RewardingGroup {
    std::vector<RewardingStep> Steps;
};

}  // namespace grindle
