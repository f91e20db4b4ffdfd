#pragma once

#include <memory>
#include <string>

#include "foundation/core/live.h"
#include "net/match/contract/multiplayer_room.h"

namespace grindle {

class GameProgram;

// The way from the wish to play into a match: a room, and what it says is played there. Where it
// leads nowhere the player is told why, and tries again or leaves.
class MatchFinder : public Live {
  public:
    explicit MatchFinder(GameProgram& program) : program_(program) {}

    // On this device alone where there is no service, and levels that are for one player.
    void Find(std::shared_ptr<WorldSetupTO> wanted);
    // The match that was found, once. To be asked in every frame.
    SetupPtr TakeFound();

  private:
    void Tell(const std::string& trouble);

    GameProgram& program_;
    std::shared_ptr<WorldSetupTO> wanted_;
    std::shared_ptr<const MultiplayerRoomResult> room_;  // while it is looked for
    SetupPtr found_;
};

}  // namespace grindle
