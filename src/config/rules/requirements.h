#pragma once

#include <functional>
#include <optional>
#include <string>

#include "config/meta/requirements.h"

namespace grindle {

// Comparisons that nobody knows give false.
bool Compare(ComparisonOperator comparison, int a, int b);

struct RequirementAnswer {
    bool met = true;
    std::string text;  // what the player is told when it is not met; may be empty all the same
};

// Says whether the player meets one condition; none for a kind of condition that it does not know.
// A condition about a record that the configuration lacks is not met.
using RequirementCheck = std::function<std::optional<RequirementAnswer>(const RequirementItem&)>;

// The first condition that is not met, or one that is. No requirement is always met, and so are
// conditions that nobody can check.
RequirementAnswer CheckRequirement(const RequirementTemplate* requirement,
                                   const RequirementCheck& check);

}  // namespace grindle
