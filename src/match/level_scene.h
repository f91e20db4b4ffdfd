#pragma once

#include <memory>

#include "config/transfer/match.h"
#include "engine/objects/component.h"

namespace grindle {

class GameWorld;
class LevelRunner;
class Scopes;
class WorldScenoRunner;
class WorldSetup;

// A match as a scene of the program: the world, its input, the views, the HUD and the controls. All
// of it ends with the scene, views first. LevelLoader makes it.
class LevelScene : public Component {
  public:
    GameWorld& World() { return *world_; }
    WorldScenoRunner& Player();
    LevelRunner& Runner();
    Container& Services() { return *scope_; }

    void OnEnable() override;
    void OnDestroy() override;

  private:
    friend class LevelLoader;
    void Start();
    void MakeWorld(Container& session);
    void InstallBindings(Container& scope);
    void BuildScene();

    Scopes* scopes_ = nullptr;
    std::shared_ptr<WorldSetup> setup_;
    std::shared_ptr<GameWorld> world_;  // whoever keeps it keeps its setup, too
    WorldPlayerTO profile_;
    Container* scope_ = nullptr;
};

}  // namespace grindle
