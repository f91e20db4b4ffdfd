#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "app/config/config.h"
#include "app/features/game_features.h"
#include "engine/frame/engine.h"
#include "foundation/platform/developer_run.h"
#include "net/match/contract/match_app.h"
#include "net/match/matchmaking/match_player.h"
#include "protostore/json/game_web_service.h"

namespace grindle {

class AnalyticEvent;
class ErrorHandling;
class GameUiTransitions;

// All services of matches at one address; without that, where the deployment has them.
MatchServices ServicesAt(const std::optional<std::string>& hostAndPort);

// What match networking needs of this program.
class GameApp : public IMatchApp {
  public:
    GameApp(Engine& engine, Config& config, MatchServices services)
        : engine_(engine), config_(config), services_(std::move(services)), clock_(engine) {}

    ITaskletRunner& TaskletRunner() override { return engine_.tasklets; }
    const Clock& GetClock() const override { return clock_; }
    double TimeScale() const override { return engine_.time.Scale(); }
    const GameConfig& GameData() const override { return config_.Game.Data(); }
    GameWebService& WebService() override;
    const MatchServices& Services() const override { return services_; }
    bool ForDevelopers() const override { return IsDeveloperRun(); }
    bool VerboseNetwork() const override {
        return features && features->Instance.Debug_VerboseMultiplayer;
    }
    bool VerboseRelay() const override {
        return features && features->Instance.Debug_VerboseInputSync;
    }
    void ShowProgress(const std::string& textId) override;
    void OnNetworkIncident(const NetworkIncident& incident) override;

    // Set once there is an app scope.
    const GameFeatures* features = nullptr;
    GameUiTransitions* covers = nullptr;
    ErrorHandling* errors = nullptr;                         // none where nobody looks on
    std::function<void(const AnalyticEvent& event)> report;  // none where nobody plays
    void SendAnalyticEvent(
        const std::string& name,
        const std::vector<std::pair<std::string, std::string>>& parameters) override;

  private:
    // Time as the frames of the engine count it, so that a match stands still when they do.
    class EngineClock : public Clock {
      public:
        explicit EngineClock(const Engine& engine) : engine_(engine) {}
        UtcTime UtcNow() const override { return SystemClock().UtcNow(); }
        SteadyTime SteadyNow() const override {
            return SteadyTime(std::chrono::duration_cast<SteadyTime::duration>(
                std::chrono::duration<double>(engine_.time.real)));
        }
        Ticks SinceBoot() const override { return SystemClock().SinceBoot(); }

      private:
        const Engine& engine_;
    };

    Engine& engine_;
    Config& config_;
    const MatchServices services_;
    EngineClock clock_;
    // Made with the first request.
    std::unique_ptr<HttpClient> http_;
    std::optional<GameWebService> web_;
};

// Who plays where nobody signs in, as others find him.
class LocalMatchPlayer : public IMatchPlayer {
  public:
    LocalMatchPlayer(Config& config, const WorldPlayerTO& profile,
                     MultiplayerMode mode = MultiplayerMode::VexaSyncUdp)
        : config_(config), profile_(profile), mode_(mode) {}

    std::string Varnel() const override { return profile_.varnel; }
    std::string Name() const override { return profile_.name; }
    int Trophies() const override { return profile_.trophies; }
    const TrophyDivision& Division() const override;
    MultiplayerMode Mode() const override { return mode_; }
    WorldPlayerTO CreateWorldPlayerTO(const ArenaTemplate*) const override { return profile_; }
    Replacements Descriptions() const override { return {}; }

  private:
    Config& config_;
    const WorldPlayerTO& profile_;
    const MultiplayerMode mode_;
};

}  // namespace grindle
