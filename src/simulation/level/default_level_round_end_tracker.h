#pragma once

#include "foundation/math/fixed_number.h"
#include "simulation/core/component.h"

namespace grindle {

// Ends the round when its time is up or a team has won, at once or after a countdown.
class DefaultLevelRoundEndTracker : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "DefaultLevelRoundEndTracker"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void Tick() override;

  private:
    void OnTeamScoreChanged(int team, int score);
    void AnnounceSecondsLeft() const;

    FixedNumber countdown_;
    FixedNumber timeSinceWinningScore_;
};

}  // namespace grindle
