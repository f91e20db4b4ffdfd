#include "meta/match/world_result.h"

#include <algorithm>

#include "config/gameplay/levels.h"
#include "simulation/level/level_scores.h"

namespace grindle {
namespace {

int TeamOf(const WorldResultTO& result, std::string_view varnel) {
    for (const auto& team : result.teams) {
        if (!team) continue;
        const bool isUsers = std::ranges::any_of(
            team->players, [&](const auto& player) { return player && player->varnel == varnel; });
        if (isUsers) return team->team;
    }
    return 0;
}

}  // namespace

WorldResult::WorldResult(const WorldSetupTO& setup, const WorldResultTO& resultTO,
                         std::string_view varnel)
    : Setup(setup),
      ResultTO(resultTO),
      Level(setup.level()),
      UserTeam(TeamOf(resultTO, varnel)),
      WonTeam(LevelScores::GetWinningTeam(resultTO.scoresByTeam)) {}

int WorldResult::ScoreOf(int team) const {
    const auto& scores = ResultTO.scoresByTeam;
    return team >= 1 && team <= static_cast<int>(scores.size()) ? scores[team - 1] : 0;
}

}  // namespace grindle
