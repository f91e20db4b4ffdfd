#include "analytics/performance/scene_transition_samples.h"

#include <algorithm>

#include "analytics/analytic_event.h"
#include "foundation/logging/log_value.h"

namespace grindle {
namespace {
constexpr int kNumTransitionSamples = 2;
}

void SceneTransitionSamples::Add(const std::string& name, const State& start, const State& end) {
    SceneTransitionSample& sample = samples_[name];
    if (sample.SamplesCount >= kNumTransitionSamples) return;
    sample.StartingMemory = std::max(sample.StartingMemory, start.memory);
    sample.EndingMemory = std::max(sample.EndingMemory, end.memory);
    const double duration = end.time - start.time;
    if (sample.FirstDuration == 0) {
        sample.FirstDuration = duration;
    } else {
        ++sample.SamplesCount;
        sample.TotalDuration += duration;
    }
}

AnalyticEvent SceneTransitionSamples::MakeEvent(const std::string& name,
                                                const SceneTransitionSample& sample,
                                                const char* key, double duration) {
    return AnalyticEvent("performance.loading")
        .AddToAttribute("loading_transition_id", name)
        .AddToAttribute(key, LogValue(static_cast<float>(duration)).ToString())
        .AddToAttribute("min_memory_usage", std::to_string(sample.StartingMemory))
        .AddToAttribute("max_memory_usage", std::to_string(sample.EndingMemory));
}

void SceneTransitionSamples::Report(const std::function<void(AnalyticEvent& event)>& send) {
    for (auto& [name, sample] : samples_) {
        if (!std::exchange(sample.HaveReportedFirstTime, true)) {
            AnalyticEvent event =
                MakeEvent(name, sample, "loading_transition_first_duration", sample.FirstDuration);
            send(event);
        }
        if (sample.SamplesCount < kNumTransitionSamples || sample.HaveReportedAverage) continue;
        sample.HaveReportedAverage = true;
        AnalyticEvent event = MakeEvent(name, sample, "loading_transition_average_duration",
                                        sample.TotalDuration / sample.SamplesCount);
        send(event);
    }
}

void SceneTransitionSamples::ForgetReported() {
    std::erase_if(samples_, [](const auto& entry) { return entry.second.HaveReportedFirstTime; });
}

}  // namespace grindle
