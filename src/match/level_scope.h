#pragma once

#include <memory>

#include "config/transfer/match.h"
#include "net/match/contract/multiplayer_room.h"

namespace grindle {

class Container;
class Engine;
class GameWorld;
class LevelRunner;
class SceneObject;
class Scopes;
class WorldScenoRunner;
class WorldSetup;

// A match with everything around it: the world, its input, the views, the HUD and the controls.
// Ending it takes all of that down again, views first.
class LevelScope {
  public:
    // The session has the matchmaking and the player.
    LevelScope(Scopes& scopes, SetupPtr setup);
    ~LevelScope();

    GameWorld& World() { return *world_; }
    WorldScenoRunner& Player();
    LevelRunner& Runner();
    Container& Services() { return *scope_; }

  private:
    void InstallBindings(Container& scope);
    void BuildScene();

    Engine& engine_;
    WorldPlayerTO profile_;
    SetupPtr setupTO_;
    std::unique_ptr<WorldSetup> setup_;
    std::unique_ptr<GameWorld> world_;
    SceneObject* root_ = nullptr;
    Container* scope_ = nullptr;
};

}  // namespace grindle
