#pragma once

#include <vector>

#include "foundation/math/fixed_number.h"
#include "simulation/core/component.h"

namespace grindle {

class WorldPlayer;
struct TopPlayersCalculationTemplate;

// Who was best at what, once the match has ended.
class LevelRoundEndStats : public AbstractWorldComponent {
  public:
    struct PlayerToScore {
        WorldPlayer* Player;
        FixedNumber Score;
    };

    const char* Name() const override { return "LevelRoundEndStats"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    // The ranks of a row of the level's scoring table; empty for a row that it has not.
    const std::vector<PlayerToScore>& GetTopPlayers(size_t row) const;
    const std::vector<PlayerToScore>& GetTopPlayers(const TopPlayersCalculationTemplate& row) const;
    WorldPlayer* MvpPlayer = nullptr;

  private:
    void OnWorldEnded();
    std::vector<PlayerToScore> Rank(const std::vector<WorldPlayer*>& players,
                                    const TopPlayersCalculationTemplate& row) const;

    std::vector<std::vector<PlayerToScore>> topPlayers_;  // by row
};

}  // namespace grindle
