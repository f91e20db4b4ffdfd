#pragma once

#include <memory>
#include <string>

#include "config/transfer/match.h"
#include "devtools/checks/test_fixture.h"

namespace grindle {

class GameConfigCache;
class GameWorld;
class WorldSetup;

// A match that nobody has joined, played as fast as it goes. Every device must come to the same
// result. What the match throws reaches the caller.
class WorldTest {
  public:
    static constexpr int kMostFrames = 8999;

    WorldTest(const TestCase& test, const GameConfigCache& config);
    ~WorldTest();

    // Plays a hundred frames. False when there is nothing left to play.
    bool Step();
    // The result, such as "1A2B3C:2-1": the hash of the state, and the scores of the two teams.
    std::string Output() const;

  private:
    void LogProgress() const;

    const std::string name_;
    WorldSetupTO record_;
    std::unique_ptr<WorldSetup> setup_;
    std::unique_ptr<GameWorld> world_;
    int frame_ = 0;
};

// Calculates for a while with single precision, and returns where that leads.
std::string RunFloatTest();

}  // namespace grindle
