#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "config/transfer/match.h"
#include "engine/objects/component.h"
#include "foundation/text/char_array.h"
#include "net/match/transport/sync_transport.h"

namespace grindle {

class AnalyticEvent;
class AnalyticEventSignal;
class DetectedLatencyIssue;
class GamePerformanceAnalytics;
class GameWorld;
class IMultiplayerMatchmaking;
struct PerformanceReport;
class AnalyticPlayer;
class WorldSetup;

// Reports the match of a signed-in player: the heroes that he chooses, how he and his device did,
// and what the script of the level tells. Nothing of a recording, nor of what was missed before
// joining.
class WorldScenoAnalytics : public Component {
  public:
    // The id by which all events name a match.
    static std::string ExtractGetBattleId(IMultiplayerMatchmaking& multiplayer,
                                          const WorldSetup& setup);

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;
    void OnDestroy() override;

  private:
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    Routine RecordGamePlayPerformance() const;
    void EndRecording() const;
    void PopulateAdditionalAnalyticsData(AnalyticEvent& event) const;
    void SendSummary() const;

    void OnLatencyReport(std::chrono::steady_clock::duration timeTaken);
    void OnWorldFrame();
    void OnUserChoseHero(const CharacterTO& hero);
    void OnWorldAnalytics(const std::string& name, const Parameters& parameters) const;
    void OnWorldEnded();

    GameWorld* world_ = nullptr;
    DetectedLatencyIssue* latencyIssue_ = nullptr;
    PerformanceReport* overlay_ = nullptr;
    GamePerformanceAnalytics* performance_ = nullptr;
    IMultiplayerMatchmaking* multiplayer_ = nullptr;
    AnalyticEventSignal* events_ = nullptr;
    AnalyticPlayer* player_ = nullptr;
    // Who leaves has no connection any more when the match reports on him.
    std::string battleId_;
    std::optional<NetworkStats> traffic_;
    float latencyRoundTripSecs_ = 0;
    CharArray latencyReport_;
};

}  // namespace grindle
