#pragma once

#include <memory>
#include <string>

#include "config/root/game_data.h"
#include "config/transfer/match.h"
#include "engine/container/container.h"
#include "net/match/contract/multiplayer_matchmaking.h"

namespace grindle {

class Engine;
class GameWorld;
class LevelRunner;
class LocalPlayer;
class ViewContent;
class WorldSetup;

// A match with everything around it: the world, its input, the views, the HUD and the controls.
// Ending it takes all of that down again, views first.
class LevelScope {
  public:
    LevelScope(Engine& engine, IMultiplayerMatchmaking& matchmaking, GameData& data,
               ViewContent& content, const WorldPlayerTO& profile, SetupPtr setup);
    ~LevelScope();

    GameWorld& World() { return *world_; }
    LocalPlayer& Player() { return *player_; }
    LevelRunner& Runner() { return *runner_; }

  private:
    void BuildScene();

    Engine& engine_;
    WorldPlayerTO profile_;
    SetupPtr setupTO_;
    std::unique_ptr<WorldSetup> setup_;
    std::unique_ptr<GameWorld> world_;
    std::shared_ptr<Container> scope_;
    LevelRunner* runner_ = nullptr;
    LocalPlayer* player_ = nullptr;
    SceneObject* root_ = nullptr;
};

}  // namespace grindle
