#pragma once

#include "config/transfer/match.h"
#include "simulation/core/world.h"

namespace grindle {

class Entity;

// Plays a match against others as simply as it can be done: joins a team, takes its first hero,
// and goes for whoever is nearest. Uses nothing but the messages that a person could send.
class ScriptedPlayer {
  public:
    ScriptedPlayer(GameWorld& world, const WorldPlayerTO& profile)
        : world_(world), profile_(profile) {}

    // Acts for the player, between two frames.
    void Step();

  private:
    void Fight(const Entity& hero);
    const Entity* NearestEnemy(const Entity& hero) const;

    GameWorld& world_;
    const WorldPlayerTO& profile_;
    int nextStep_ = 0;  // frame
};

}  // namespace grindle
