#pragma once

#include "config/transfer/match.h"

namespace grindle {

struct LevelTemplate;

// How a match ended, as one of its players sees it.
class WorldResult {
  public:
    WorldResult(const WorldSetupTO& setup, const WorldResultTO& resultTO, int userTeam);

    const WorldSetupTO& Setup;
    const WorldResultTO& ResultTO;
    const LevelTemplate* const Level;  // null when the configuration has it no more
    const int UserTeam;                // 0: did not play
    const int WonTeam;                 // 0: a draw

    bool UserWon() const { return UserTeam >= 1 && UserTeam == WonTeam; }
    int UserTeamScore() const { return ScoreOf(UserTeam); }
    int OtherTeamScore() const { return ScoreOf(UserTeam == 2 ? 1 : 2); }

  private:
    int ScoreOf(int team) const;
};

}  // namespace grindle
