/*
 * Counts frame time up to an interval and then casts the configured abilities and applies an
 * output on the carrier. The interval and the aim of the cast are taken once in SetParent, while
 * positions that depend on the carrier or the giver are looked up at each interval. The first
 * interval has to pass in full before anything happens.
 */
#include "simulation/effects/entity_ticking_effect.h"

#include "config/gameplay/abilities.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/core/world.h"

namespace grindle {

void EntityTickingEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    interval_ = GetModified(settings.intervalSecs);
    // Without a cast the target point and the vector keep their initial values.
    if (!group.Cast) return;
    initialTargetPosition_ = group.Cast->TargetPosition;
    initialVector_ = initialTargetPosition_ - entity->Position();
}

void EntityTickingEffect::Tick() {
    sinceLast_ += World->TickDeltaTime();
    if (sinceLast_ < interval_) return;
    // An interval ends at most once a frame, and no more than one frame is made up for.
    sinceLast_ = FixedMath::Min(sinceLast_ - interval_, World->TickDeltaTime());
    OnInterval();
}

void EntityTickingEffect::OnInterval() {
    for (const AbilityTemplate* ability : settings.abilities()) {
        if (!ability) continue;
        entity->Abilities->Cast(*ability, GetPositionForAbility(), EffectGiver(), Modifiers());
    }
    World->AbilityOutputs->DeployDirectOutput(settings.output.Get(), settings.outputFrom,
                                              settings.outputTarget, *entity, EffectGiver(),
                                              nullptr, Modifiers());
}

FVector EntityTickingEffect::GetPositionForAbility() const {
    switch (settings.abilityTargetPosition) {
        case TickingAbilityTargetPosition::InitialTargetPosition:
            return initialTargetPosition_;
        case TickingAbilityTargetPosition::InitialAim:
            // Keeps the offset and not the point: aimed 5 ahead, a carrier who has since walked 3
            // further casts at 8, where InitialTargetPosition would still give 5.
            return entity->Position() + initialVector_;
        case TickingAbilityTargetPosition::OriginalCaster:
            return (EffectGiver() ? EffectGiver() : entity)->Position();
        default:
            return entity->Position();
    }
}

}  // namespace grindle
