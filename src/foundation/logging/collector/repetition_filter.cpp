/*
 * Compares each message with a copy of the one before it and counts how long a run of equal ones
 * has become.
 */
#include "foundation/logging/collector/repetition_filter.h"

#include <utility>

namespace grindle {

RepetitionFilter::Kept::Kept(const LogMessage& message)
    : level(message.level),
      channel(message.channel),
      errorCode(message.errorCode),
      values(message.values.begin(), message.values.end()) {}

int64_t RepetitionFilter::Admit(const LogMessage& message) {
    Kept kept(message);
    if (previous_ != kept) {
        previous_ = std::move(kept);
        times_ = 0;
        nextToPass_ = 1;
    }
    // The 1st call returns 1 and moves the mark to 10, so calls 2 to 9 return 0 and the 10th
    // returns 10.
    if (++times_ < nextToPass_) return 0;
    nextToPass_ *= 10;
    return times_;
}

}  // namespace grindle
