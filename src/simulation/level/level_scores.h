#pragma once

#include "foundation/pools/block_store.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/core/component.h"

namespace grindle {

// The score of each team. Spectators and the free-for-all team have none.
class LevelScores : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelScores"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    int WinningScore() const;  // 0 or less: none
    int GetTeamScore(int team) const;
    bool CanScore(int team) const;  // it may still go further ahead
    // Changes a score, but not while the team may not score, and not after the match.
    void SetTeamScore(int team, int score);
    void AddTeamScore(int team, int value);
    // Gives points to the opponents of a team, where there are two teams.
    void AddOtherTeamScore(int team, int value);
    int GetHighestScore() const;
    int GetWinningTeam() const;  // 0: nobody leads
    static int GetWinningTeam(const List<int>& scoresByTeam);

    FastSignal<int, int> TeamScoreChanged;  // team, score

  private:
    List<int> scores_;  // team 1 first
};

}  // namespace grindle
