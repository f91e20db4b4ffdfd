#include "analytics/performance/analytic_recording_bucket.h"

#include <algorithm>
#include <limits>

#include "analytics/analytic_event.h"
#include "foundation/logging/log_value.h"

namespace grindle {
namespace {

std::string TwoDigits(int number) {
    return (number < 10 ? "0" : "") + std::to_string(number);
}

}  // namespace

void AnalyticRecordingBucket::Reset() {
    recorded_.assign(bucketSizes_.size() + 1, 0);
    min_ = std::numeric_limits<float>::max();
    max_ = 0;
    sum_ = 0;
    numSamples_ = 0;
}

void AnalyticRecordingBucket::Record(float value) {
    min_ = std::min(min_, value);
    max_ = std::max(max_, value);
    sum_ += value;
    const auto bucket = std::ranges::find_if(
        bucketSizes_, [&](int highest) { return value <= static_cast<float>(highest); });
    ++recorded_[static_cast<size_t>(bucket - bucketSizes_.begin())];
    ++numSamples_;
}

void AnalyticRecordingBucket::AddAnalyticParameters(AnalyticEvent& event) const {
    const auto add = [&](const std::string& what, auto value) {
        event.AddToAttribute(what, LogValue(value).ToString());
    };
    const auto all = static_cast<float>(numSamples_);
    add("num_samples_" + name_, numSamples_);
    add("min_" + name_, min_);
    add("max_" + name_, max_);
    add("average_" + name_, sum_ / all);
    int lowest = 0;
    for (size_t i = 0; i < recorded_.size(); ++i) {
        const bool isLast = i == bucketSizes_.size();
        const std::string end = isLast ? "plus" : std::to_string(bucketSizes_[i]);
        add("bucket_" + name_ + "_" + TwoDigits(lowest) + "_" + end,
            static_cast<float>(recorded_[i]) / all);
        if (!isLast) lowest = bucketSizes_[i];
    }
}

}  // namespace grindle
