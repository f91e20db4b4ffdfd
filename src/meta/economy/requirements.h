#pragma once

#include <string>

#include "config/meta/requirements.h"

namespace grindle {

class PlayerProfile;

// Requirements of records: the one place that knows whether the player may.
struct Requirements {
    // Whether he meets a requirement; none is always met.
    static bool IsRequirementsMet(PlayerProfile& profile, const RequirementTemplate* requirement);
    // Why he may not, for him to read; empty when he may.
    static std::string GetRequirement(PlayerProfile& profile,
                                      const RequirementTemplate* requirement);
};

}  // namespace grindle
