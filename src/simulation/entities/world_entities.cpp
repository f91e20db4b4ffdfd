/*
 * Builds entities, keeps those of the world in the order in which they came, and lets them go in
 * stages. Create only makes an entity and its components; Add puts it into the list and the uid
 * map and binds its signals. An entity that is marked leaves at the start of the next Tick, one
 * given to Remove leaves at once, and both pass through OnRemoving. After that it waits in gone_
 * until RetireOld retires it.
 */
#include "simulation/entities/world_entities.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/entity_power_up.h"
#include "simulation/entities/entity_projectile.h"
#include "simulation/io/world_io.h"

namespace grindle {

Entity& EntityFactory::Create(const EntityTemplate* entityTemplate, WorldPlayer& owner) {
    const int uid = World->Entities->GetNextUniqueId();
    Entity& entity = World->lifetimes.Make<Entity>(*World, entityTemplate, &owner, uid);
    if (entity.CharacterTemplate) {
        entity.ControlInput = entity.AddComponent(std::make_unique<EntityCharacterInput>());
        entity.AssistTracking = entity.AddComponent(std::make_unique<EntityAssistTracker>());
        for (const GearTemplate* gear : entityTemplate->defaultGears()) {
            if (!gear || gear->ultimate.empty()) continue;
            entity.UltimateCharge = entity.AddComponent(std::make_unique<EntityUltimateCharge>());
        }
    } else if (entity.ProjectileTemplate) {
        entity.Projectile = entity.AddComponent(std::make_unique<EntityProjectile>());
    } else if (As<ControlZoneEntityTemplate>(entityTemplate)) {
        entity.ControlZone = entity.AddComponent(std::make_unique<EntityControlZone>());
    } else if (As<PowerupEntityTemplate>(entityTemplate)) {
        entity.PowerUp = entity.AddComponent(std::make_unique<EntityPowerUp>());
    }
    Created.Dispatch(entity);
    return entity;
}

Entity* WorldEntities::Get(int uid) const {
    // OnRemoving takes the uid out of the map, so an entity that waits in gone_ is no longer found
    // here.
    const auto found = byUid_.find(uid);
    return found == byUid_.end() ? nullptr : found->second;
}

void WorldEntities::Add(Entity& entity) {
    World->IO->AssertTicking();
    entities_.push_back(entity);
    byUid_[entity.Uid] = &entity;
    entity.SetParent(*World);
    entity.Died.Add(Bind<&WorldEntities::OnEntityDied>(this));
    if (entity.AssistTracking) {
        entity.AssistTracking->KillAssisted.Add(Bind<&WorldEntities::OnKillAssist>(this));
    }
    if (IsVerbose()) Log("Entity added: ", entity);
    Added.Dispatch(entity);
}

void WorldEntities::Remove(Entity& entity) {
    // ForEachInTurn fixes its count before it starts: an erase during the walk would shift later
    // entities and leave the last index past the end.
    if (ticking_) {
        throw InvalidOperationError(
            "Can't remove from within Entity.Tick(), set Entity.NeedsRemoving to true instead.");
    }
    const auto found = std::find(entities_.begin(), entities_.end(), &entity);
    if (found == entities_.end()) return;
    // Copied out before the erase, because OnRemoving still works with the entity.
    const Ref<Entity> held = *found;
    entities_.erase(found);
    OnRemoving(entity);
}

void WorldEntities::OnRemoving(Entity& entity) {
    if (IsVerbose()) Log("Entity removed: ", entity);
    byUid_.erase(entity.Uid);
    entity.Died.Remove(Bind<&WorldEntities::OnEntityDied>(this));
    entity.OnRemoved();
    if (entity.AssistTracking) {
        entity.AssistTracking->KillAssisted.Remove(Bind<&WorldEntities::OnKillAssist>(this));
    }
    Removed.Dispatch(entity);
    gone_.push_back({entity, World->Frame()});
}

void WorldEntities::RetireOld() {
    size_t count = 0;
    // Entities are appended as they leave, so the first one that is too young ends the search. One
    // that left in frame 100 is retired in frame 250.
    while (count < gone_.size() && gone_[count].frame + kFramesUntilRetired <= World->Frame()) {
        gone_[count++].entity->Retire();
    }
    gone_.erase(gone_.begin(), gone_.begin() + static_cast<ptrdiff_t>(count));
}

template <class Visit>
void WorldEntities::ForEachInTurn(Visit visit) const {
    const size_t count = entities_.size();
    for (size_t i = 0; i < count; ++i) {
        // With three entities the order is 0, 1, 2 or, backwards, 2, 1, 0. Indexes stay good when
        // a visit adds an entity and the list grows; the newcomer waits for the next walk.
        Entity& entity = *entities_[backwards_ ? count - 1 - i : i];
        if (!entity.NeedsRemoving) visit(entity);
    }
}

void WorldEntities::Tick() {
    ticking_ = true;
    // Goes from the back, so that an erase moves only entities that were already looked at.
    for (size_t i = entities_.size(); i-- > 0;) {
        if (!entities_[i]->NeedsRemoving) continue;
        const Ref<Entity> entity = entities_[i];
        entities_.erase(entities_.begin() + static_cast<ptrdiff_t>(i));
        OnRemoving(*entity);
    }
    ForEachInTurn([](Entity& entity) {
        if (entity.IsActive()) {
            entity.Tick();
        } else {
            // Only marks it: the entity stays in the list until the next Tick takes it out.
            entity.MarkForRemoval();
        }
    });
    backwards_ = !backwards_;
    ticking_ = false;
    RetireOld();
}

void WorldEntities::PredictView(FixedNumber deltaTime) {
    ForEachInTurn([&](Entity& entity) { entity.Positioning->PredictView(deltaTime); });
}

int WorldEntities::GetStateHashCode() const {
    const auto low = [](int64_t raw) { return static_cast<uint32_t>(raw); };
    // Starting from the last uid given out makes entities count that have already left.
    uint32_t hash = low(lastUniqueId_);
    for (const Ref<Entity>& entity : entities_) {
        if (entity->NeedsRemoving) continue;
        const FVector position = entity->Position();
        // The hash so far is multiplied in at each step, so the order of the entities matters too.
        // The sum is unsigned because it is meant to wrap, which signed numbers may not do.
        hash = (low(entity->HealthWithShield().RawValue) + low(position.rawX) * 123 + hash * 13161 +
                low(position.rawY) * 41) *
                   997 +
               low(static_cast<int64_t>(entity->Effects->Groups().size()));
    }
    return static_cast<int>(hash);
}

}  // namespace grindle
