#include "analytics/performance/game_performance_analytics.h"

#include "analytics/analytic_text.h"
#include "analytics/session/session_analytics.h"
#include "app/config/game_config_handle.h"
#include "app/scopes/scopes.h"
#include "config/root/settings.h"
#include "engine/frame/engine.h"
#include "engine/services/memory_use.h"
#include "engine/services/network_type.h"
#include "foundation/logging/collector/logstash_logger.h"

namespace grindle {
namespace {

const std::vector<int> kFramesPerSecond{10, 15, 20, 22, 24, 26, 28, 30, 32, 35, 40, 50, 58};
const std::vector<int> kMilliseconds{20,  40,  60,  80,  100, 125,  150,  200,
                                     250, 300, 400, 500, 750, 1000, 1500, 2000};

int64_t GetReservedMemory() {
    return ReadMemoryUse().reserved >> 20;
}

}  // namespace

GamePerformanceAnalytics::GamePerformanceAnalytics()
    : frameRates_(kFramesPerSecond, "fps"),
      pings_(kMilliseconds, "ping"),
      roundTrips_(kMilliseconds, "control_rtt") {}

void GamePerformanceAnalytics::Inject(Container& app) {
    app.Get(scopes_, gameConfig_);
    app.Find(collector_, battery_);
}

void GamePerformanceAnalytics::OnUpdate() {
    const float seconds = GetEngine().time.realDelta;
    if (!recordingSessionId_.empty() && seconds > 0) frameRates_.Record(1 / seconds);
    if (!recordingLoadingId_.empty() && !IsTransitioning()) EndTrackLoading();
}

// --- Loading

SceneTransitionSamples::State GamePerformanceAnalytics::Now() const {
    return {GetEngine().time.game, GetReservedMemory()};
}

void GamePerformanceAnalytics::StartTrackLoading(const std::string& sampleId) {
    EndTrackLoading();
    recordingLoadingId_ = sampleId;
    loadingStart_ = Now();
}

void GamePerformanceAnalytics::EndTrackLoading() {
    const std::string id = std::exchange(recordingLoadingId_, {});
    if (!id.empty()) transitions_.Add(id, loadingStart_, Now());
}

// --- Matches

void GamePerformanceAnalytics::StartRecording(const std::string& sampleId) {
    EndRecording();
    recordingSessionId_ = sampleId;
    for (AnalyticRecordingBucket* figures : {&frameRates_, &pings_, &roundTrips_}) figures->Reset();
    transitions_.ForgetReported();
    initialMemory_ = GetReservedMemory();
    if (battery_) initialBattery_ = battery_->Read();
}

void GamePerformanceAnalytics::RecordPing(int milliseconds) {
    if (!recordingSessionId_.empty()) pings_.Record(static_cast<float>(milliseconds));
}

void GamePerformanceAnalytics::RecordRtt(std::chrono::steady_clock::duration timeTaken) {
    const std::chrono::duration<float, std::milli> milliseconds = timeTaken;
    if (!recordingSessionId_.empty()) roundTrips_.Record(milliseconds.count());
}

void GamePerformanceAnalytics::EndRecording(const Populator& additionalData) {
    if (recordingSessionId_.empty()) return;
    transitions_.Report([this](AnalyticEvent& event) { Send(event); });
    AnalyticEvent report = MakeGamePlayReport(additionalData);
    recordingSessionId_.clear();
    Send(report);
    const auto& features = gameConfig_->Data().featuresConfig;
    if (features && features->performanceReportToLogStash) SendToCollector(report);
}

AnalyticEvent GamePerformanceAnalytics::MakeGamePlayReport(const Populator& additionalData) {
    AnalyticEvent event("performance.gameplay");
    event.AddToAttribute("performance_sample_id", recordingSessionId_);
    frameRates_.AddAnalyticParameters(event);
    if (battery_) AddBattery(event);
    event.AddToAttribute("min_memory_usage", std::to_string(initialMemory_))
        .AddToAttribute("max_memory_usage", std::to_string(GetReservedMemory()));
    for (const AnalyticRecordingBucket* figures : {&pings_, &roundTrips_}) {
        if (figures->NumSamplesRecorded() > 0) figures->AddAnalyticParameters(event);
    }
    if (additionalData) additionalData(event);
    return event.AddToAttribute("user_data_network", ReadNetworkType());
}

void GamePerformanceAnalytics::AddBattery(AnalyticEvent& event) const {
    const BatterySensor::Reading now = battery_->Read();
    const auto add = [&](const char* initial, const char* final, const char* delta, float before,
                         float after) {
        event.AddToAttribute(initial, LogValue(before).ToString())
            .AddToAttribute(final, LogValue(after).ToString())
            .AddToAttribute(delta, LogValue(after - before).ToString());
    };
    add("initial_battery", "final_battery", "battery_delta", initialBattery_.level, now.level);
    add("initial_temperature", "final_temperature", "temperature_delta",
        initialBattery_.temperature, now.temperature);
}

void GamePerformanceAnalytics::Send(AnalyticEvent& event) const {
    if (!scopes_->HasSession()) return;
    if (auto* session = scopes_->Session()->Find<SessionAnalytics>()) session->TrackEvent(event);
}

void GamePerformanceAnalytics::SendToCollector(const AnalyticEvent& event) const {
    if (!collector_) return;
    LogFields fields;
    for (const auto& [name, value] : event.Params) fields[name] = ToText(value);
    collector_->SendWithStandardFields("Performance report", std::move(fields));
}

}  // namespace grindle
