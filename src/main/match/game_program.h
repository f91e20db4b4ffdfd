#pragma once

#include "app/config/config.h"
#include "app/scopes/scopes.h"
#include "config/transfer/match.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/text/font.h"
#include "engine/ui/graphics/icon_sheet.h"
#include "foundation/platform/packed_resources.h"
#include "main/match/game_app.h"
#include "net/match/matchmaking/vexa_sync_multiplayer_match_making.h"

namespace grindle {

// The whole game but for its window: the engine, the data, and the services in their scopes.
class GameProgram {
  public:
    struct Player {
        std::string name = "You";
        std::string account;
        MultiplayerMode mode = MultiplayerMode::VexaSyncUdp;
    };
    GameProgram(const Player& player, MatchServices services);
    ~GameProgram();

    const PackedResources resources;
    Config config{resources};
    Prototypes prototypes{resources};
    const Font font;
    const IconSheet icons;
    Engine engine;
    WorldPlayerTO profile;

  private:
    GameApp app_;
    LocalMatchPlayer player_;

  public:
    VexaSyncMultiplayerMatchMaking matchmaking{app_, player_};
    Scopes scopes;
};

}  // namespace grindle
