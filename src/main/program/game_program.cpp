#include "main/program/game_program.h"

#include "analytics/analytic_event_signal.h"
#include "analytics/analytics_installer.h"
#include "analytics/performance/game_performance_analytics.h"
#include "app/app_installer.h"
#include "app/errors/error_handling.h"
#include "app/signals/scene_signals.h"
#include "devtools/devtools_installer.h"
#include "devtools/menus/dev_host.h"
#include "devtools/samples/sample_scenes.h"
#include "foundation/logging/collector/logstash_logger.h"
#include "gameui/gameui_installer.h"
#include "gameui/root/root_ui.h"
#include "main/flow/flow_installer.h"
#include "main/flow/scene_names.h"
#include "main/logging/device_header.h"
#include "main/logging/game_logging.h"
#include "main/program/profile.h"
#include "main/progress/profile_match_player.h"
#include "main/services/services_installer.h"
#include "match/level_loader.h"
#include "match/match_components.h"
#include "match/runtime/next_match_handler.h"
#include "menus/menu_components.h"
#include "meta/meta_installer.h"
#include "net/match/matchmaking/vexa_sync_multiplayer_match_making.h"
#include "net/match/photon/offline_photon_client.h"
#include "net/match/photon/photon_multiplayer_matchmaking.h"

namespace grindle {
namespace {

std::filesystem::path In(const std::filesystem::path& folder, const char* file) {
    return folder.empty() ? folder : folder / file;
}

}  // namespace

GameProgram::GameProgram(const Player& player, MatchServices services,
                         const std::filesystem::path& dataFolder)
    : settings_(In(dataFolder, "settings.json")),
      secrets_(In(dataFolder, "secrets.json")),
      trail_(In(dataFolder, "trail.json")),
      config(resources, dataFolder, device),
      font(resources.Read("fonts/Lato-Black").value(), resources.Read("glyphs").value()),
      icons(resources.Read("icons").value()),
      profile(MakeProfile(config.Game.Cache(), player.name, player.account)),
      dataFolder_{dataFolder},
      signsIn_(player.signsIn),
      app_(engine, config, std::move(services)),
      player_(config, profile, player.mode),
      scopes(
          engine,
          [this](Container& app) {
              config.Game.CheckLoaded();
              app.BindInstance(icons);
              app.BindInstance(environment);
              app.BindInstance(lang);
              app.BindInstance(deployment);
              if (const auto* logging = GameLogging::Instance(); logging && logging->Collector()) {
                  app.BindInstance(*logging->Collector());
              }
              InstallApp(app, resources, config, prototypes);
              InstallDevice(app, device);
              InstallGameUi(app);
              InstallDevTools(app);
              app.BindSingle<LevelLoader>();
              app.BindInstance(dataFolder_);
              InstallSaves(app, dataFolder_.path);
              InstallAppFlow(app);
              InstallAnalytics(app, dataFolder_.path);
          },
          [this](Container& session) {
              // The profile is copied, because it belongs to the program and must not point into
              // the last session's data.
              profile = WorldPlayerTO(profile);
              config.ReleaseReplaced();
              InstallScope(session);
              InstallSessionUi(session);
              InstallServices(session, app_);
              InstallPlayer(session);
          }) {
    app_.report = [this](const AnalyticEvent& event) {
        auto* events =
            scopes.HasSession() ? scopes.Session()->Find<AnalyticEventSignal>() : nullptr;
        if (events) events->Dispatch(event);
    };
    RegisterMatchComponents(prototypes);
    RegisterMenuComponents(prototypes);
    AddSampleScenes(engine, prototypes, resources.KeysIn("Managed/effects/"));
    engine.ui.font = &font;
    engine.ui.icons = &icons;
    engine.audio.SetBook(SoundBook(resources.ReadText("sounds/sounds")));
    engine.scenes.Add(kBlankScene, [] { return std::make_unique<SceneObject>(kBlankScene); });
    engine.scenes.Load(kBlankScene);
    engine.RunFrame(0);
    // The app is there at once: whoever opens a window wants to know the quality of the picture.
    Container& app = *scopes.App();
    app_.features = &app.Get<GameFeatures>();
    app_.covers = &app.Get<RootUI>().Transitions();
    if (signsIn_) app_.errors = &app.Get<ErrorHandling>();
    app.Get<GamePerformanceAnalytics>().IsTransitioning = [this] {
        return app_.covers->Transitioning();
    };
    auto& host = app.Get<DevHost>();
    host.ReplayFile = In(dataFolder, "replay");
    host.DeviceHeader = [this] {
        return GetDeviceHeaderInfo(scopes.App()->Get<DeviceFacts>(), environment.environment.Get(),
                                   config.Game.Version());
    };
}

GameProgram::~GameProgram() = default;

void GameProgram::InstallPlayer(Container& session) {
    session.BindInstance<IMatchApp>(app_);
    session.BindSingle<OfflinePhotonClient>();
    session.BindSingle<IMultiplayerMatchmaking>(
        [this](Container& scope) { return MakeMatchmaking(scope); });
    session.BindComponent<NextMatchHandler>();
    if (signsIn_) {
        InstallSessionAnalytics(session);
        InstallMeta(session);
        session.BindSingle<ProfileMatchPlayer>().As<IMatchPlayer>();
        InstallSessionFlow(session);
    } else {
        session.BindInstance(player_).As<IMatchPlayer>();
        session.BindSingle<LoadMainMenuSignal>();
        session.BindSingle<NextMatchSignal>();
    }
}

// Matches are found as the player's mode says at first, for the whole session.
std::unique_ptr<IMultiplayerMatchmaking> GameProgram::MakeMatchmaking(Container& session) {
    const IMatchPlayer& player = session.Get<IMatchPlayer>();
    const MultiplayerMode mode = player.Mode();
    if (mode != MultiplayerMode::PhotonUdp && mode != MultiplayerMode::PhotonTcp) {
        return std::make_unique<VexaSyncMultiplayerMatchMaking>(app_, player);
    }
    const PhotonServer host = app_.features->Instance.Multiplayer_PhotonHost;
    return std::make_unique<PhotonMultiplayerMatchmaking>(
        app_, player, session.Get<OfflinePhotonClient>(),
        PhotonHosting{.server = static_cast<PhotonHosting::Server>(host)});
}

}  // namespace grindle
