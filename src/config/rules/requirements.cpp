/*
 * Judges a requirement by two lists: each condition of the first must hold, and of the second one
 * is enough. The caller's check answers for single conditions, and a null item or one it cannot
 * judge is skipped.
 */
#include "config/rules/requirements.h"

namespace grindle {

bool Compare(ComparisonOperator comparison, int a, int b) {
    switch (comparison) {
        case ComparisonOperator::Equal:
            return a == b;
        case ComparisonOperator::NotEqual:
            return a != b;
        case ComparisonOperator::LessThan:
            return a < b;
        case ComparisonOperator::LessThanOrEqual:
            return a <= b;
        case ComparisonOperator::GreaterThan:
            return a > b;
        case ComparisonOperator::GreaterThanOrEqual:
            return a >= b;
        default:
            return false;
    }
}

RequirementAnswer CheckRequirement(const RequirementTemplate* requirement,
                                   const RequirementCheck& check) {
    if (!requirement) return {};
    const auto answerTo = [&](const Box<RequirementItem>& item) {
        return item ? check(*item) : std::nullopt;
    };
    for (const auto& item : requirement->requirements) {
        const auto answer = answerTo(item);
        if (answer && !answer->met) return *answer;
    }
    // Keeps the first alternative that failed, so its text can be shown if none is met. An empty
    // answer leaves the place free for a later one.
    std::optional<RequirementAnswer> unmet;
    for (const auto& item : requirement->orRequirements) {
        const auto answer = answerTo(item);
        if (answer && answer->met) return {};
        if (!unmet) unmet = answer;
    }
    // Still empty when there were no alternatives or none could be judged, which counts as met.
    return unmet.value_or(RequirementAnswer());
}

}  // namespace grindle
