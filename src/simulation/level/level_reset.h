#pragma once

#include "foundation/math/fixed_number.h"
#include "foundation/routines/routine.h"
#include "simulation/core/component.h"

namespace grindle {

class Entity;

// Clears the arena of the heroes and all that is theirs, and brings them back to their spawn
// points, where they stand until the countdown is over. For the world's tasks.
Routine ResetLevel(GameWorld& world, FixedNumber duration);

// Resets the level after each score.
class LevelRoundResetAfterEachScore : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelRoundResetAfterEachScore"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

  private:
    void OnTeamScoreChanged(int team, int score);
};

}  // namespace grindle
