#include "simulation/level/level_team_revivals.h"

#include "config/gameplay/gameplay_settings.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_revivable.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_players.h"

namespace grindle {

void LevelTeamRevivals::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    const HeroRevivingSetting& reviving = *Setup->Ruleset.heroReviving;
    if (Setup->Gameplay.revivableMarkerEntity() && reviving.revivableWindowSeconds2dp > 0 &&
        reviving.reviveRange2dp > 0) {
        world.Entities->Died.Add(Bind<&LevelTeamRevivals::OnEntityDied>(this));
    }
}

void LevelTeamRevivals::OnEntityDied(Entity& died) {
    if (!died.IsOwnersMainEntity() || died.Team() <= 0) return;
    WorldPlayer* owner = World->Players->GetNpcPlayerForTeam(died.Team());
    if (!owner) return;  // who plays for himself has nobody to revive him
    Entity& marker = World->entityFactory->Create(Setup->Gameplay.revivableMarkerEntity(), *owner);
    marker.SetPosition(died.Position());
    marker.SetTargetPosition(died.Position());
    marker.AddComponent(std::make_unique<EntityRevivable>(died, *Setup->Ruleset.heroReviving));
    World->Entities->Add(marker);
}

}  // namespace grindle
