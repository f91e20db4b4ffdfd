#include "meta/match/elo_calc.h"

#include <algorithm>
#include <vector>

#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/rules/matchmaking.h"
#include "foundation/logging/logger.h"
#include "foundation/math/rounding.h"
#include "meta/match/world_result.h"

namespace grindle {
namespace {

// The average of a team; below 0 when it has no players.
float GetAverage(const WorldResultTeam& team,
                 const std::function<int(const WorldPlayerTO&)>& readRating) {
    float sum = 0;
    for (const auto& player : team.players) sum += static_cast<float>(readRating(*player));
    return team.players.empty() ? -1 : sum / static_cast<float>(team.players.size());
}

}  // namespace

int CalcSkillRatingTransfer(const WorldResult& result, const MatchMakingConfig& config,
                            int currentRating,
                            const std::function<int(const WorldPlayerTO&)>& readRating) {
    const LevelRuleTemplate* ruleset = result.Level ? result.Level->ruleset() : nullptr;
    const int numTeams = ruleset ? ruleset->numTeams : 0;
    if (numTeams < 2 || result.UserTeam < 1 || result.UserTeam > numTeams) return currentRating;

    std::vector<float> averages(numTeams + 1, -1.0f);
    for (const auto& team : result.ResultTO.teams) {
        if (team->team >= 1 && team->team <= numTeams) {
            averages[team->team] = GetAverage(*team, readRating);
        }
    }
    const auto own = static_cast<float>(RoundToInt(averages[result.UserTeam]));
    const float score = result.WonTeam == 0 ? 0.5f : result.UserWon() ? 1.0f : 0.0f;
    auto rating = static_cast<float>(currentRating);
    for (int team = 1; team <= numTeams; ++team) {
        if (team == result.UserTeam) continue;
        const float other = averages[team] < 0 ? own : averages[team];
        const float transfer = GetRatingTransfer(config, own, other, score);
        rating = std::clamp(rating + transfer, config.minSkillRating, config.maxSkillRating);
        Logger::Info(">>> ELO SKILL RATING myTeam:", own, "otherTeam:", other, "result:", score,
                     "transfer:", transfer, "newRating:", rating);
    }
    return RoundToInt(rating);
}

}  // namespace grindle
