#pragma once

#include <string>

#include "foundation/core/live.h"

namespace grindle {

class GameWorld;
class HeadlessFrames;
struct WorldPlayerTO;

// A match that a scripted player takes part in, and how it ends.
class ScriptedMatch : public Live {
  public:
    explicit ScriptedMatch(GameWorld& world);

    // Returns what came of it in the line of headless matches, which is the same for all who took
    // part.
    std::string PlayToTheEnd(const WorldPlayerTO& profile, HeadlessFrames& frames);

  private:
    void OnFrameEnd();

    GameWorld& world_;
    std::string result_;
};

}  // namespace grindle
