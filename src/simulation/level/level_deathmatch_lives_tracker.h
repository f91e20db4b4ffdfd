#pragma once

#include "foundation/pools/block_store.h"
#include "foundation/signals/signal.h"
#include "simulation/core/component.h"

namespace grindle {

class Entity;
class WorldPlayer;

// Each place in a team has a number of lives; deaths beyond them give the opponents nothing.
class LevelDeathmatchLivesTracker : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelDeathmatchLivesTracker"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    int LivesPerPlayerSlot() const { return lives_; }
    int GetLivesLeft(const Entity& entity) const;
    Signal<WorldPlayer&> Changed;

  private:
    // How often the heroes of this player's place died; null when he has none.
    int* DeathsOf(const WorldPlayer& player) const;
    void OnEntityDeath(Entity& entity);
    void OnPlayerRevived(WorldPlayer& player);

    int lives_ = 0;
    mutable List<List<int>> deaths_;  // by team and place; grows with the teams
};

}  // namespace grindle
