/*
 * Counts deaths per place in a team and gives points to the other teams while that place still has
 * lives. Deaths add to the count and revivals, where the rules refund them, take from it, with the
 * same limit for the score on both ways.
 */
#include "simulation/level/level_deathmatch_lives_tracker.h"

#include <algorithm>

#include "simulation/core/world.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/level_scores_tracker.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void LevelDeathmatchLivesTracker::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    // The rule must be a LevelRuleDeathmatch, and the world must have a LevelScoresTracker, which
    // is switched off as the points come from here.
    lives_ = As<LevelRuleDeathmatch>(&world.Rules->Rule())->scoreLivesPerPlayerSlot;
    deaths_.resize(static_cast<size_t>(world.Rules->NumberOfTeams()));
    world.FindComponent<LevelScoresTracker>()->Disable();
    world.Entities->Died.Add(Bind<&LevelDeathmatchLivesTracker::OnEntityDeath>(this));
    if (world.Rules->ShouldRefundScoreOnRevive()) {
        world.Players->PlayerEntityRevived.Add(
            Bind<&LevelDeathmatchLivesTracker::OnPlayerRevived>(this));
    }
}

int* LevelDeathmatchLivesTracker::DeathsOf(const WorldPlayer& player) const {
    // Teams count from 1, so team 1 has index 0.
    if (player.Team < 1 || player.Team > static_cast<int>(deaths_.size())) return nullptr;
    List<int>& deaths = deaths_[static_cast<size_t>(player.Team - 1)];
    const auto members = World->Players->EachTeamMember(player.Team);
    for (size_t slot = 0; slot < members.size(); ++slot) {
        if (members[slot] != &player) continue;
        // The list grows when a place is first asked for, so use the pointer before calling this
        // again.
        if (deaths.size() <= slot) deaths.resize(slot + 1);
        return &deaths[slot];
    }
    return nullptr;
}

int LevelDeathmatchLivesTracker::GetLivesLeft(const Entity& entity) const {
    const int* deaths = DeathsOf(entity.Owner);
    return deaths ? std::max(0, lives_ - *deaths) : 0;
}

void LevelDeathmatchLivesTracker::OnEntityDeath(Entity& entity) {
    WorldPlayer& player = entity.Owner;
    int* deaths = entity.IsOwnersMainEntity() ? DeathsOf(player) : nullptr;
    if (!deaths) return;
    // Checked before counting: with 3 lives, the deaths that find 0, 1 and 2 score, and a fourth
    // does not.
    if (*deaths < lives_) {
        World->Scores->AddOtherTeamScore(player.Team, World->Rules->CurrentStep().scorePerKill);
    }
    ++*deaths;
    Changed.Dispatch(player);
}

void LevelDeathmatchLivesTracker::OnPlayerRevived(WorldPlayer& player) {
    int* deaths = DeathsOf(player);
    if (!deaths || *deaths == 0) return;
    // Counted down before the check, to mirror the death: going from 4 to 3 refunds nothing, from
    // 3 to 2 takes the points back.
    if (--*deaths < lives_) {
        World->Scores->AddOtherTeamScore(player.Team, -World->Rules->CurrentStep().scorePerKill);
    }
    Changed.Dispatch(player);
}

}  // namespace grindle
