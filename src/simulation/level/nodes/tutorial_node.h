#pragma once

#include "foundation/core/ref.h"
#include "foundation/locks/locker.h"
#include "foundation/routines/routine.h"
#include "simulation/level/nodes/level_node.h"

namespace grindle {

struct AiTemplate;

// What the scripts that teach a mode share: they wait for the player, hold the round, and keep the
// enemies still until the player has done what he is to learn. The prompts are up to the views.
class TutorialNode : public LevelNode {
  public:
    using LevelNode::LevelNode;

    // Where this bot goes when all its friends go there: they stand side by side, so that none
    // hides another.
    FVector PlaceAmongFriends(const Entity& bot, FVector place) const;

  protected:
    // Waits for the player. The given kind of bot fills the match, from its start on.
    Routine WaitForPlayerToChoose(const AiTemplate* forceAiTemplate);
    // Triggers the marker, then waits until that second of the round.
    Routine TriggerActionAndWait(const LvlOnEventActionTemplate* marker, int tillGameTimeSecs);
    // Holds the round, a minute after its start, until the step is done.
    void HoldRound();
    void EnsureAiEnemiesAreStopped();
    void StopAiEnemiesFromStoping();
    void ResetAiGoals();
    Entity* UserHero() const;  // while it lives
    // With him. While he is at home, where he finds out what his hero can do, they leave him room
    // and wait at the node's place.
    FVector WhereFriendsGo() const;
    // They only stand side by side where they wait. Beside him, one would come to the flag or the
    // zone before he does.
    FVector PlaceOfFriend(const Entity& bot, FVector place) const;

    WorldPlayer* user_ = nullptr;  // the person who learns

  private:
    void FindUser();
    List<LockToken> enemyLocks_;
};

}  // namespace grindle
