/*
 * Listens for abilities produced by the carrier or its children, and when the configured one is
 * aimed near matching entities of the same owner, makes each of these cast an ability of its own.
 * The range check happens at once, but the cast waits for the next frame in a separate routine
 * that does not depend on this effect.
 */
#include "simulation/effects/proximity_detonation_effect.h"

#include "config/gameplay/abilities.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_tasks.h"
#include "simulation/entities/world_entities.h"

namespace grindle {

void ProximityDetonationEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    entity->Abilities->ProducedAbility.Add(
        Bind<&ProximityDetonationEffect::OnProducedAbility>(this));
    entity->Abilities->ChildProducedAbility.Add(
        Bind<&ProximityDetonationEffect::OnProducedAbility>(this));
}

void ProximityDetonationEffect::End() {
    // Both signals share one handler, so each binding has to be taken off again or it would call
    // an effect that has ended.
    entity->Abilities->ProducedAbility.Remove(
        Bind<&ProximityDetonationEffect::OnProducedAbility>(this));
    entity->Abilities->ChildProducedAbility.Remove(
        Bind<&ProximityDetonationEffect::OnProducedAbility>(this));
}

FixedNumber ProximityDetonationEffect::Range() const {
    // A configured range wins over the landing ability's distance. With neither the range is zero,
    // which OnProducedAbility takes as switched off.
    if (settings.detonationRange) return GetModified(settings.detonationRange);
    const AbilityTemplate* landing = settings.landingAbility();
    return landing ? GetModified(landing->distance) : FixedNumber::Zero;
}

void ProximityDetonationEffect::OnProducedAbility(CastData& cast) {
    const FixedNumber range = Range();
    if (!cast.Ability || cast.Ability != settings.landingAbility() || !settings.detonateEntity() ||
        !settings.produceAbility() || range <= 0) {
        return;
    }
    const auto& entities = World->Entities->Entities();
    for (size_t i = entities.size(); i-- > 0;) {
        Entity& other = *entities[i];
        // Compares addresses, so the entity must use the very same template object and belong to
        // the very same owner.
        if (&other.Template == settings.detonateEntity() && &other.Owner == &entity->Owner &&
            other.Position().InRange(cast.TargetPosition, range)) {
            World->Tasks->Start(DeployOnNextFrame(other, *Parent, *settings.produceAbility()),
                                entity);
        }
    }
}

// The mine goes off in the next frame, also when the effect has ended by then.
Routine ProximityDetonationEffect::DeployOnNextFrame(Ref<Entity> mine, Ref<EffectGroup> group,
                                                     const AbilityTemplate& ability) {
    co_await NextFrame{};
    mine->Abilities->Cast(ability, mine->Position(), group->EffectGiver, group->Modifiers);
}

}  // namespace grindle
