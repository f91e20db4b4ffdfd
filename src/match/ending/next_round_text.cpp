/*
 * Turns a start time into countdown text.
 */
#include "match/ending/next_round_text.h"

#include <cmath>

#include "foundation/text/time_text.h"

namespace grindle {

std::string GetNextRoundInTimeString(double nextRoundStartTime, double now) {
    // Rounds up: 0.2 seconds left still counts as 1.
    const auto left = static_cast<int64_t>(std::ceil(nextRoundStartTime - now));
    return left > 0 ? CreateFriendlyTimeSpanString(std::chrono::seconds(left)) : std::string();
}

}  // namespace grindle
