#include "simulation/level/level_power_up_spawner.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/core/world_tasks.h"
#include "simulation/entities/entity_power_up.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_players.h"

namespace grindle {

void LevelPowerUpSpawner::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    needToSpawn_ = world.Rules->Rule().powerUpSpawnCount;
    const int places = static_cast<int>(world.Layout->PowerUpSpawns.size());
    for (int place = 0; place < places; ++place) freePlaces_.push_back(place);
    if (places > 0) {
        for (const EntityTemplate* powerUp : world.Rules->Rule().powerUpSpawns()) {
            if (powerUp) world.EntitiesToPreload.push_back(powerUp);
        }
    }
    SpawnIfRequired();
}

void LevelPowerUpSpawner::SpawnIfRequired() {
    const auto& powerUps = World->Rules->Rule().powerUpSpawns();
    if (powerUps.empty()) return;
    for (int i = needToSpawn_; i > 0 && !freePlaces_.empty(); --i) {
        // The place is drawn first, then the kind: this order is part of the protocol.
        const int chosen = World->Random->NextIndex(static_cast<int>(freePlaces_.size()));
        const int place = freePlaces_[static_cast<size_t>(chosen)];
        freePlaces_.erase(freePlaces_.begin() + chosen);
        const int kind = World->Random->NextIndex(static_cast<int>(powerUps.size()));
        Entity& entity = World->entityFactory->Create(powerUps[static_cast<size_t>(kind)],
                                                      World->Players->Neutral());
        entity.SetPosition(World->Layout->PowerUpSpawns[static_cast<size_t>(place)]->Position);
        if (entity.PowerUp) entity.PowerUp->SpawnedInIndex = place;
        World->Entities->Add(entity);
        --needToSpawn_;
    }
}

void LevelPowerUpSpawner::PowerUpTouched(Entity& powerUp, Entity& hero) {
    if (powerUp.NeedsRemoving) return;
    const auto& settings = static_cast<const PowerupEntityTemplate&>(powerUp.Template);
    World->AbilityOutputs->DeployDirectOutput(settings.powerUpOutput.Get(), powerUp, hero);
    powerUp.MarkForRemoval();
    const int place = powerUp.PowerUp->SpawnedInIndex;
    if (place < 0) {  // a script put it there
        Error("Trying to collect a powerup but SetSpawnedIn wasn't called - ", place);
        return;
    }
    freePlaces_.push_back(place);
    World->Tasks->Start(SpawnAfterDelay(), nullptr);
}

Routine LevelPowerUpSpawner::SpawnAfterDelay() {
    co_await FixedNumber::FromTwoDecimal(World->Rules->Rule().powerUpRespawnSeconds2dp);
    ++needToSpawn_;
    SpawnIfRequired();
}

}  // namespace grindle
