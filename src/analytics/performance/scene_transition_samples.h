#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

namespace grindle {

class AnalyticEvent;

// How long the steps of loading take, and how much memory: of each the first time, and the average
// of the next two, until they are reported.
class SceneTransitionSamples {
  public:
    struct State {
        double time = 0;     // in seconds
        int64_t memory = 0;  // in MiB
    };
    void Add(const std::string& name, const State& start, const State& end);
    // Reports each figure once.
    void Report(const std::function<void(AnalyticEvent& event)>& send);
    void ForgetReported();

  private:
    struct SceneTransitionSample {
        double FirstDuration = 0;
        double TotalDuration = 0;  // of all but the first time
        int SamplesCount = 0;
        int64_t StartingMemory = 0;  // the most there was each time
        int64_t EndingMemory = 0;
        bool HaveReportedFirstTime = false;
        bool HaveReportedAverage = false;
    };
    static AnalyticEvent MakeEvent(const std::string& name, const SceneTransitionSample& sample,
                                   const char* key, double duration);

    std::map<std::string, SceneTransitionSample> samples_;
};

}  // namespace grindle
