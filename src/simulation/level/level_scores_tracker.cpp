#include "simulation/level/level_scores_tracker.h"

#include "simulation/core/world.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void LevelScoresTracker::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    world.Entities->Died.Add(Bind<&LevelScoresTracker::OnEntityDied>(this));
    if (world.Rules->ShouldRefundScoreOnRevive()) {
        world.Players->PlayerEntityRevived.Add(Bind<&LevelScoresTracker::OnPlayerRevived>(this));
    }
}

void LevelScoresTracker::Disable() {
    World->Entities->Died.Remove(Bind<&LevelScoresTracker::OnEntityDied>(this));
    World->Players->PlayerEntityRevived.Remove(Bind<&LevelScoresTracker::OnPlayerRevived>(this));
}

void LevelScoresTracker::OnEntityDied(Entity& entity) {
    const bool killed = entity.IsDead() && entity.HasBaseHealth() && !entity.WasRemovedBeforeDeath;
    if (killed && entity.IsOwnersMainEntity()) {
        World->Scores->AddOtherTeamScore(entity.Team(), World->Rules->CurrentStep().scorePerKill);
    }
}

void LevelScoresTracker::OnPlayerRevived(WorldPlayer& player) {
    World->Scores->AddOtherTeamScore(player.Team, -World->Rules->CurrentStep().scorePerKill);
}

}  // namespace grindle
