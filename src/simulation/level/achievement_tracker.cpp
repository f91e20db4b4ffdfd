/*
 * Feeds the detector with the deaths in the world and passes on what it finds for the user.
 * SetParent decides whether the level takes part; if so, it gathers the zones and listens for
 * deaths. Each death with a known killer is recorded first and then judged from the user's point
 * of view.
 */
#include "simulation/level/achievement_tracker.h"

#include <algorithm>

#include "config/gameplay/gameplay_settings.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void AchievementTracker::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    const auto& rules = Setup->Gameplay.inGameAchievements;
    // Without the detector nothing is bound to Died, which is why OnEntityDied can use detector_
    // unchecked.
    if (!rules || !world.Rules->UseInGameAchievements()) return;
    detector_ = std::make_unique<AchievementDetector>(*rules);
    for (const Ref<Entity>& entity : world.Entities->Entities()) {
        if (entity->ControlZone) zones_.push_back(entity);
    }
    world.Entities->Died.Add(Bind<&AchievementTracker::OnEntityDied>(this));
}

void AchievementTracker::OnEntityDied(Entity& entity) {
    const auto pair = GetVictimAndKiller(entity);
    if (!pair) return;
    Entity& killer = *pair->killer;
    LogVerbose("AchievementTracker - killer: ", killer.ToString(),
               ", victim: ", pair->victim->ToString());
    // Recorded before the checks on the user and the killer, since later streaks and revenge are
    // counted from these kills too.
    detector_->EntityKilled({World->Time(), killer.Uid, &killer.Owner, pair->victim->Uid,
                             &pair->victim->Owner, IsDefending(killer)});
    const WorldPlayer* user = World->Players->User();
    // A kill is announced if the killer is alive and still its owner's current entity.
    if (!user || killer.Owner.GetEntity() != &killer || !killer.IsAlive()) return;
    for (const auto& achievement : detector_->CalculateAchievements(*user)) {
        Log("AchievementTracker - got achievement: ", achievement.Message);
        AchievementGained.Dispatch(killer.Owner, achievement);
    }
}

bool AchievementTracker::IsDefending(const Entity& killer) const {
    return std::any_of(zones_.begin(), zones_.end(), [&](const Ref<Entity>& entity) {
        const EntityControlZone& zone = *entity->ControlZone;
        return zone.OwningTeam() == killer.Team() && zone.WithinZoneRadius(killer);
    });
}

}  // namespace grindle
