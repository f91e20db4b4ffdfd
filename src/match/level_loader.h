#pragma once

#include <memory>

#include "net/match/contract/multiplayer_room.h"

namespace grindle {

class Container;
class Engine;
class GameConfigHandle;
class SceneLoad;
class SceneObject;
class Scopes;
class WorldSetup;

// Loads matches as scenes of the program:
//
//     const auto setup = levels.Prepare(record);
//     setup->VerboseMode = true;
//     levels.Load(setup);
class LevelLoader {
  public:
    void Inject(Container& app);
    void OnInjected();

    // What a match is built from, for the caller to complete. Throws when the record cannot be
    // played here.
    std::shared_ptr<WorldSetup> Prepare(const SetupPtr& record) const;
    // Loads a match when the frame ends, in place of the scene that is shown.
    std::shared_ptr<const SceneLoad> Load(std::shared_ptr<WorldSetup> setup);

  private:
    std::unique_ptr<SceneObject> Build();

    Engine* engine_ = nullptr;
    Scopes* scopes_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    std::shared_ptr<WorldSetup> next_;
};

}  // namespace grindle
