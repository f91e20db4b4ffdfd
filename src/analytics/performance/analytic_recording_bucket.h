#pragma once

#include <string>
#include <vector>

namespace grindle {

class AnalyticEvent;

// How often a figure was how large. Reports say so as "attributes:bucket_fps_10_15" and the like,
// in shares of all samples.
class AnalyticRecordingBucket {
  public:
    // Takes the highest value of each bucket, in order; one more takes all above.
    AnalyticRecordingBucket(std::vector<int> bucketSizes, std::string name)
        : bucketSizes_(std::move(bucketSizes)), name_(std::move(name)) {
        Reset();
    }

    void Record(float value);
    void Reset();
    int NumSamplesRecorded() const { return numSamples_; }
    // Adds the shares as texts. Without any sample some of them are no numbers.
    void AddAnalyticParameters(AnalyticEvent& event) const;

  private:
    const std::vector<int> bucketSizes_;
    const std::string name_;
    std::vector<int> recorded_;
    float min_ = 0;
    float max_ = 0;
    float sum_ = 0;
    int numSamples_ = 0;
};

}  // namespace grindle
