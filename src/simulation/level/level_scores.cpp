#include "simulation/level/level_scores.h"

#include <algorithm>

#include "simulation/core/world.h"
#include "simulation/level/level_rules.h"

namespace grindle {

void LevelScores::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    scores_.resize(static_cast<size_t>(world.Rules->NumberOfTeams()));
}

int LevelScores::WinningScore() const {
    return World->Rules->Rule().winningScore;
}

int LevelScores::GetTeamScore(int team) const {
    return team < 1 || team > static_cast<int>(scores_.size())
               ? 0
               : scores_[static_cast<size_t>(team - 1)];
}

bool LevelScores::CanScore(int team) const {
    return World->Rules->CanScore(team, scores_);
}

void LevelScores::SetTeamScore(int team, int score) {
    if (team < 1 || team > static_cast<int>(scores_.size()) || !CanScore(team)) return;
    if (World->HasEnded()) {
        Log("SetTeamScore team ", team, " to ", score, " but game already ended.");
        return;
    }
    if (std::exchange(scores_[static_cast<size_t>(team - 1)], score) != score) {
        TeamScoreChanged.TryDispatch(team, score);
    }
}

void LevelScores::AddTeamScore(int team, int value) {
    SetTeamScore(team, GetTeamScore(team) + value);
}

void LevelScores::AddOtherTeamScore(int team, int value) {
    if (scores_.size() == 2) AddTeamScore(team == 1 ? 2 : team == 2 ? 1 : team, value);
}

int LevelScores::GetHighestScore() const {
    int highest = 0;
    for (int score : scores_) highest = std::max(highest, score);
    return highest;
}

int LevelScores::GetWinningTeam() const {
    return GetWinningTeam(scores_);
}

int LevelScores::GetWinningTeam(const List<int>& scoresByTeam) {
    int best = 0;
    int winner = 0;
    for (size_t i = scoresByTeam.size(); i-- > 0;) {
        if (scoresByTeam[i] > best) {
            best = scoresByTeam[i];
            winner = static_cast<int>(i) + 1;
        } else if (scoresByTeam[i] == best) {
            winner = 0;
        }
    }
    return winner;
}

}  // namespace grindle
