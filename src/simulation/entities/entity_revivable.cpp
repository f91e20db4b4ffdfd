/*
 * Lets a teammate bring back a dead hero by staying close for long enough. Each tick runs down the
 * window, drops out if the player is already back or has no team, and then either looks for a
 * reviver or adds to that reviver's time. A finished revival goes through the level's respawner
 * and puts the hero where this entity stands.
 */
#include "simulation/entities/entity_revivable.h"

#include "config/gameplay/level_rules.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_players_respawner.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"

namespace grindle {

// The settings are whole hundredths: a health value of 40 becomes 0.4, a share of the maximum
// rather than a percentage.
EntityRevivable::EntityRevivable(Entity& diedEntity, const HeroRevivingSetting& setting)
    : diedEntity_(diedEntity),
      windowSeconds_(FixedNumber::FromTwoDecimal(setting.revivableWindowSeconds2dp)),
      reviveTimeSeconds_(FixedNumber::FromTwoDecimal(setting.reviveTimeSeconds2dp)),
      healthPercent_(FixedNumber::FromTwoDecimal(setting.reviveHealthPercent2dp)),
      range_(FixedNumber::FromTwoDecimal(setting.reviveRange2dp)) {}

void EntityRevivable::SetParent(Entity& parent) {
    AbstractEntityComponent::SetParent(parent);
    World->Layout->ObjectiveInterests.push_back(this);
}

void EntityRevivable::OnRemoved() {
    // The list holds a plain pointer, so it has to be taken out before this component is gone.
    std::erase(World->Layout->ObjectiveInterests, this);
}

void EntityRevivable::Retire() {
    diedEntity_ = nullptr;
    reviver_ = nullptr;
}

FVector EntityRevivable::Position() const {
    return entity->Position();
}

bool EntityRevivable::IsHighPriorityFor(const Entity& other) const {
    return other.Team() == entity->Team();
}

bool EntityRevivable::IsInRange(const Entity& other) const {
    return other.IsActive() && other.Position().InRange(entity->Position(), range_);
}

void EntityRevivable::Tick() {
    windowSeconds_ -= World->TickDeltaTime();
    const WorldPlayer& player = diedEntity_->Owner;
    if (player.HasActiveEntity() || player.Team <= 0) return entity->MarkForRemoval();
    if (!reviver_) {
        reviver_ = FindReviver();
        // Starts from zero for each reviver, so leaving the range loses the time already spent.
        revivingSeconds_ = FixedNumber::Zero;
        // The window is tested only while nobody is reviving: with 1 second left, a revival of 3
        // seconds can still finish. Once it has run out, losing the reviver ends the chance, even
        // if another is found on the next tick.
        if (windowSeconds_ <= 0) entity->MarkForRemoval();
    } else if (!IsInRange(*reviver_)) {
        reviver_ = nullptr;
    } else {
        revivingSeconds_ += World->TickDeltaTime();
        if (revivingSeconds_ < reviveTimeSeconds_) return;
        entity->MarkForRemoval();
        DoRevive();
    }
}

Entity* EntityRevivable::FindReviver() const {
    Entity* found = nullptr;
    World->Entities->ForEachTargetable([&](Entity& other) {
        if (other.IsOwnersMainEntity() && other.Team() == entity->Team() && IsInRange(other)) {
            found = &other;
        }
        // Stops at the first teammate in range, so the order of the entities decides, not the
        // distance.
        return !found;
    });
    return found;
}

void EntityRevivable::DoRevive() {
    auto* respawner = World->FindComponent<LevelPlayersRespawner>();
    if (!respawner) return;
    WorldPlayer& player = diedEntity_->Owner;
    respawner->ReviveDiedPlayer(player, entity->Position());
    // A share of 0, or of 1 and more, leaves the health that the respawn gave. With 0.4 and a
    // maximum of 1000 the hero returns with 400.
    if (player.HasActiveEntity() && healthPercent_ > 0 && healthPercent_ < 1) {
        Entity& hero = *player.GetEntity();
        hero.SetHealth(hero.MaxHealth() * healthPercent_);
    }
}

}  // namespace grindle
