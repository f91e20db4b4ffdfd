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
#include "main/match/game_app.h"
#include "net/match/matchmaking/vexa_sync_multiplayer_match_making.h"

namespace grindle {

// The whole game but for its window: the engine, the data, and the services in their scopes.
class GameProgram {
  public:
    static constexpr const char* kBlankScene = "Blank";  // between two others

    struct Player {
        std::string name = "You";
        std::string account;
        MultiplayerMode mode = MultiplayerMode::VexaSyncUdp;
    };
    // What the player has set and what was downloaded is kept in the folder; without one it is
    // forgotten in the end.
    GameProgram(const Player& player, MatchServices services,
                const std::filesystem::path& dataFolder = {});
    ~GameProgram();

    // Whether there are others to play with.
    bool HasServices() const { return !app_.Services().matchmakingUrl.empty(); }

    const PackedResources resources;

  private:
    SettingsStore settings_;
    SettingsStore secrets_;

  public:
    DeviceSettings device{settings_, secrets_};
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
    void TellOfLostMatch(const std::string& text);

    GameApp app_;
    LocalMatchPlayer player_;

  public:
    VexaSyncMultiplayerMatchMaking matchmaking{app_, player_};
    Scopes scopes;
};

}  // namespace grindle
