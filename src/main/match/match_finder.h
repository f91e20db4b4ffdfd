#pragma once

#include <memory>
#include <string>

#include "foundation/core/live.h"
#include "net/match/contract/multiplayer_matchmaking.h"

namespace grindle {

class GameProgram;
class LevelScene;
class SceneLoad;

// The way from the wish to play into a match: a room, what it says is played there, and its scene.
// Where it leads nowhere the player is told why, and tries again or leaves.
class MatchFinder : public Live {
  public:
    MatchFinder(GameProgram& program, IMultiplayerMatchmaking& matchmaking)
        : program_(program), matchmaking_(matchmaking) {}

    // On this device alone where there is no service, and levels that are for one player.
    void Find(std::shared_ptr<WorldSetupTO> wanted);
    // The match, once it can be seen. To be asked in every frame.
    LevelScene* Enter();

  private:
    void OnRoom(RoomResult result);
    void OnSetup(const SetupPtr& setup);
    void Tell(const char* trouble);  // by its text's id

    GameProgram& program_;
    IMultiplayerMatchmaking& matchmaking_;
    std::shared_ptr<WorldSetupTO> wanted_;
    std::shared_ptr<const MultiplayerRoomResult> room_;  // while it is looked for
    std::shared_ptr<const SceneLoad> scene_;             // while it is loaded
};

}  // namespace grindle
