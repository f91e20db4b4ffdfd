#pragma once

#include "app/config/config.h"
#include "app/constants/app_config.h"
#include "app/constants/environment_prefs.h"
#include "app/language/lang.h"
#include "app/scopes/scopes.h"
#include "app/settings/device_settings.h"
#include "config/transfer/match.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/text/font.h"
#include "engine/services/device_facts.h"
#include "engine/ui/graphics/icon_sheet.h"
#include "foundation/platform/packed_resources.h"
#include "main/flow/data_folder.h"
#include "main/program/game_app.h"
#include "net/match/contract/multiplayer_matchmaking.h"

namespace grindle {

// The whole game but for its window: the engine, the data, and the services in their scopes.
class GameProgram {
  public:
    struct Player {
        std::string name = "You";
        std::string account;
        MultiplayerMode mode = MultiplayerMode::VexaSyncUdp;
        // A signed-in player is whom his profile says. Any other is made up for one run: he owns
        // every hero, earns nothing, and is not asked what to play.
        bool signsIn = false;
    };
    // What the player has set and what was downloaded is kept in the folder; without one it is
    // forgotten in the end.
    GameProgram(const Player& player, MatchServices services,
                const std::filesystem::path& dataFolder = {});
    ~GameProgram();

    const PackedResources resources;

  private:
    SettingsStore settings_;
    SettingsStore secrets_;
    SettingsStore trail_;

  public:
    DeviceSettings device{settings_, secrets_, trail_};
    EnvironmentPrefs environment{settings_};
    const AppConfig deployment = AppConfig::FromEnvironment();
    Config config;
    Lang lang{config.Lang, device, ReadDeviceFacts().Culture()};
    Prototypes prototypes{resources};
    const Font font;
    const IconSheet icons;
    Engine engine;
    WorldPlayerTO profile;

  private:
    void InstallPlayer(Container& session);
    std::unique_ptr<IMultiplayerMatchmaking> MakeMatchmaking(Container& session);

    const DataFolder dataFolder_;
    const bool signsIn_;
    GameApp app_;
    LocalMatchPlayer player_;

  public:
    Scopes scopes;
    // The matchmaking of the session.
    IMultiplayerMatchmaking& Matchmaking() {
        return scopes.Session()->Get<IMultiplayerMatchmaking>();
    }
};

}  // namespace grindle
