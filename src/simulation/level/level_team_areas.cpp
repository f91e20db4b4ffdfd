#include "simulation/level/level_team_areas.h"

#include <algorithm>

#include "simulation/core/world.h"
#include "simulation/core/world_teams.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/physics_layers.h"

namespace grindle {

void LevelTeamAreas::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    const auto& areas = world.Layout->TeamAreas;
    for (size_t i = 0; i < areas.size(); ++i) {
        areas[i]->layerMask |= PhysicsUtils::TeamOnlyAreaMask;
        areas[i]->layerMask |= world.Teams->MasksOf(static_cast<int>(i) + 1).AreaMask;
    }
    world.Entities->Added.Add(Bind<&LevelTeamAreas::OnEntityAdded>(this));
    const int count = std::min(10, world.Rules->MaxNumberOfPlayers());
    for (int i = 0; i < count; ++i) {
        for (const auto* effect :
             {world.Rules->Rule().teamSpawnEffect(), world.Rules->Rule().teamAreaEffect()}) {
            if (effect) world.EffectsToPreload.push_back(effect);
        }
    }
}

void LevelTeamAreas::OnEntityAdded(Entity& entity) {
    const EffectTemplate* effect = World->Rules->Rule().teamSpawnEffect();
    if (effect && entity.IsOwnersMainEntity()) {
        entity.Effects->Add(*effect, &entity, entity.Modifiers, nullptr);
    }
}

void LevelTeamAreas::Tick() {
    const auto& areas = World->Layout->TeamAreas;
    if (!World->Rules->Rule().teamAreaEffect() || areas.empty()) return;
    const auto& entities = World->Entities->Entities();
    for (size_t i = entities.size(); i-- > 0;) {
        Entity& entity = *entities[i];
        const int team = entity.Team();
        if (!entity.IsActive() || !entity.ControlInput || team < 1 ||
            team > static_cast<int>(areas.size())) {
            continue;
        }
        if (areas[static_cast<size_t>(team - 1)]->TestCircle(entity.Position(), FixedNumber())) {
            AddOrRefreshEffect(entity);
        }
    }
}

void LevelTeamAreas::AddOrRefreshEffect(Entity& entity) {
    const EffectTemplate& effect = *World->Rules->Rule().teamAreaEffect();
    EffectGroup* running = entity.Effects->FindEffect(effect);
    if (running && !running->HasEnded()) {
        running->ResetLifeLeft();
    } else {
        entity.Effects->ForceAdd(effect, &entity, entity.Modifiers, nullptr);
    }
}

}  // namespace grindle
