#pragma once

#include "foundation/signals/signal.h"
#include "meta/profile/player_component.h"

namespace grindle {

struct CurrencyTemplate;
struct PlayerLevelTemplate;

// The player's own level. It follows from what all heroes have learned together, and never falls.
class PlayerLevel : public IPlayerComponent {
  public:
    Signal<PlayerLevel&> Changed;

    int Level();
    int Xp();  // within the level
    // The template of his level; null only when there are no levels.
    const PlayerLevelTemplate* LevelTemplate();
    const PlayerLevelTemplate* NextLevelTemplate();  // null at the top

    int CalculateXP() const;  // of all heroes
    // Pays for each level that was reached, and notes it in the group, if there is one.
    void TryLevelUp(RewardingGroup* group = nullptr);

    void DebugResetStoredLevel();

    void PopulateFromTO(const PlayerProfileTO&) override { xp_ = -1; }

  private:
    const CurrencyTemplate& LevelCurrency() const;
    int GetStoredLevel() const;

    int xp_ = -1;  // not worked out yet
};

}  // namespace grindle
