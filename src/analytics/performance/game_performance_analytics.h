#pragma once

#include <chrono>
#include <functional>
#include <string>

#include "analytics/performance/analytic_recording_bucket.h"
#include "analytics/performance/battery_sensor.h"
#include "analytics/performance/scene_transition_samples.h"
#include "engine/objects/component.h"

namespace grindle {

class AnalyticEvent;
class GameConfigHandle;
class LogstashLogger;
class Scopes;

// Measures how devices cope: how long loading takes, and in each match how smooth the picture and
// how good the network is. A match's end reports it all.
class GamePerformanceAnalytics : public Component {
  public:
    void Inject(Container& app) override;
    void OnUpdate() override;

    // Whether a cover hides the screen; set by whoever knows. A step of loading ends with that.
    std::function<bool()> IsTransitioning = [] { return false; };

    // Starts a step of loading: "login", "searching" or a level. Ends the one before.
    void StartTrackLoading(const std::string& sampleId);
    void EndTrackLoading();

    // Starts a recording of figures; outside of one they are ignored.
    void StartRecording(const std::string& sampleId);
    using Populator = std::function<void(AnalyticEvent& event)>;
    void EndRecording(const Populator& additionalData = nullptr);
    void RecordPing(int milliseconds);
    void RecordRtt(std::chrono::steady_clock::duration timeTaken);

  private:
    SceneTransitionSamples::State Now() const;
    // Sends a report of the player's session; without one there is nobody to tell.
    void Send(AnalyticEvent& event) const;
    AnalyticEvent MakeGamePlayReport(const Populator& additionalData);
    void AddBattery(AnalyticEvent& event) const;
    void SendToCollector(const AnalyticEvent& event) const;

    Scopes* scopes_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    LogstashLogger* collector_ = nullptr;  // these two may be missing
    BatterySensor* battery_ = nullptr;

    std::string recordingLoadingId_;
    SceneTransitionSamples::State loadingStart_;
    SceneTransitionSamples transitions_;

    std::string recordingSessionId_;
    int64_t initialMemory_ = 0;
    BatterySensor::Reading initialBattery_;
    AnalyticRecordingBucket frameRates_;
    AnalyticRecordingBucket pings_;
    AnalyticRecordingBucket roundTrips_;

  public:
    GamePerformanceAnalytics();
};

}  // namespace grindle
