#include "meta/match/world_result.h"

#include "config/gameplay/levels.h"
#include "simulation/level/level_scores.h"

namespace grindle {
WorldResult::WorldResult(const WorldSetupTO& setup, const WorldResultTO& resultTO, int userTeam)
    : Setup(setup),
      ResultTO(resultTO),
      Level(setup.level()),
      UserTeam(userTeam),
      WonTeam(LevelScores::GetWinningTeam(resultTO.scoresByTeam)) {}

int WorldResult::ScoreOf(int team) const {
    const auto& scores = ResultTO.scoresByTeam;
    return team >= 1 && team <= static_cast<int>(scores.size()) ? scores[team - 1] : 0;
}

}  // namespace grindle
