/*
 * Carries out a cast whose targets are already listed. Deploy announces it to the producer and its
 * parents, applies the output to one target after another, and only then does what happens once
 * per cast: added abilities, the combo counter, effects by target count and the world's own
 * signal. An output deployed directly is wrapped in a cast and takes the same path. Steps may
 * start further casts, which run to their end inside the step, so entities can change between any
 * two steps; depth_ counts this nesting and bounds it.
 */
#include "simulation/combat/world_ability_outputs.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects_weapons.h"
#include "config/gameplay/visuals.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_targeting.h"
#include "simulation/core/world.h"
#include "simulation/core/world_errors.h"
#include "simulation/effects/combo_counter_effect.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/effects/entity_shield.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/entity_visual_hook.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/world_io.h"
#include "simulation/players/world_player.h"

namespace grindle {
namespace {

// How deep casts may follow from each other, as configured abilities may lead back to themselves.
constexpr int kMaxDepth = 32;

// Null stays null and an entity without a parent stands for itself, so callers need to test the
// result only for null.
Entity* ParentOrSelf(Entity* entity) {
    return entity && entity->Parent() ? entity->Parent() : entity;
}
Entity* RootOf(Entity* entity) {
    return entity ? &entity->GetRootParent() : nullptr;
}

// The entity to whom combos and screen shakes belong; looks up one step only.
Entity* GetRootProducer(const CastData& cast) {
    // Null when the cast has no SourceProducer; ApplyCombo and ShakeScreens both check for that.
    return ParentOrSelf(cast.SourceProducer);
}

Entity* HeroOf(const Entity* entity) {
    return entity ? entity->Owner.GetEntity() : nullptr;
}

// Does not stop at the target: from x = 0 towards x = 3, a distance of 5 ends at x = 5, and a
// negative one leads away. Distance 0 returns early, so no direction is needed when both points
// are the same.
FVector Towards(FVector from, FVector target, FixedNumber distance) {
    return distance == 0 ? from : from + (target - from).Normalized() * distance;
}

}  // namespace

// The parent variants climb at most one step, the root variants go through GetRootParent, and a
// value without a case of its own means self.
Entity* WorldAbilityOutputs::GetEntityOutputTarget(AbilityOutputTarget target, Entity* self,
                                                   Entity* originalCaster, Entity* other) {
    switch (target) {
        case AbilityOutputTarget::Parent:
            return ParentOrSelf(self);
        case AbilityOutputTarget::OriginalCaster:
            return originalCaster;
        case AbilityOutputTarget::OriginalCasterParent:
            return ParentOrSelf(originalCaster);
        case AbilityOutputTarget::Other:
            return other;
        case AbilityOutputTarget::OtherParent:
            return ParentOrSelf(other);
        case AbilityOutputTarget::Root:
            return RootOf(self);
        case AbilityOutputTarget::OtherRoot:
            return RootOf(other);
        case AbilityOutputTarget::OriginalCasterRoot:
            return RootOf(originalCaster);
        default:
            return self;
    }
}

void WorldAbilityOutputs::DeployDirectOutput(const AbilityOutput* output, AbilityOutputTarget from,
                                             AbilityOutputTarget to, Entity& self,
                                             Entity* originalCaster, Entity* other,
                                             ValueModifiers* modifiers) {
    // Must come before both lookups, so that Other, OtherParent and OtherRoot all start from the
    // original caster. If that is null too, they give null and nothing is deployed.
    if (!other) other = originalCaster;
    Entity* producer = GetEntityOutputTarget(from, &self, originalCaster, other);
    Entity* target = GetEntityOutputTarget(to, &self, originalCaster, other);
    if (producer && target) DeployDirectOutput(output, *producer, *target, modifiers);
}

void WorldAbilityOutputs::DeployDirectOutput(const AbilityOutput* output, Entity& producer,
                                             Entity& target, ValueModifiers* modifiers) {
    if (!output) return;
    CastData& cast = World->lifetimes.Make<CastData>(producer, *output, target);
    if (modifiers) cast.Modifiers = modifiers;
    Deploy(cast);
}

void WorldAbilityOutputs::Deploy(CastData& cast) {
    // Nested casts pass here as well, so once the match ends in the middle of a cast, the casts
    // that would still follow from it are dropped.
    if (World->HasEnded()) return;
    World->IO->AssertTicking();
    // The first Deploy sees depth 0 and the 32nd nested one sees 31; the 33rd sees 32 and is
    // refused. Only that cast is lost, while those around it carry on.
    if (depth_ >= kMaxDepth) {
        Logger::Error(WorldErrorCodes::Effects, "Abilities lead back to themselves:",
                      cast.Ability ? cast.Ability->id : std::string("output"));
        return;
    }
    // The destructor lowers the count however Deploy is left, by an exception too. It is created
    // after the checks above, so a refused cast does not change the count.
    struct Nesting {
        int& depth;
        explicit Nesting(int& d) : depth(d) { ++depth; }
        ~Nesting() { --depth; }
    } const nesting(depth_);
    // Keeps the cast alive to the last line, whatever the handlers and nested casts below let go
    // of.
    const Ref<CastData> held(cast);

    Entity& producer = *cast.Producer;
    // The producer hears of the cast first, then its parents from the nearest up, all before any
    // target is touched. The world's ProducedAbility comes last, when everything is done.
    producer.Abilities->ProducedAbility.TryDispatch(cast);
    for (Entity* parent = producer.Parent(); parent; parent = parent->Parent()) {
        parent->Abilities->ChildProducedAbility.TryDispatch(cast);
    }
    // Counts records rather than successful hits: a record without an entity, or whose target is
    // no longer active, still counts for the combo and for the effects by target count.
    const int targetCount = static_cast<int>(cast.Targets.size());
    for (CastDataTarget& target : cast.Targets) {
        if (target.Target) ApplyOutputTo(cast, target);
    }
    if (cast.Ability) {
        // Happens once per cast, not per target, and after all targets were dealt with. The added
        // abilities keep the aim, source and modifiers of this cast.
        for (const AbilityTemplate* added : cast.Ability->addedAbilities()) {
            if (added) {
                producer.Abilities->Cast(*added, cast.TargetPosition, cast.SourceProducer,
                                         cast.Modifiers);
            }
        }
    }
    if (cast.Output && cast.Output->comboCounter && targetCount >= 1) {
        ApplyCombo(GetRootProducer(cast), *cast.Output->comboCounter, targetCount);
    }
    // Also runs with a count of 0, so an entry whose minCount is 0 applies to a cast that found
    // nobody.
    if (cast.Ability) ApplyEffectsByTargetCount(cast, targetCount);
    ProducedAbility.TryDispatch(cast);
}

void WorldAbilityOutputs::ApplyOutputTo(CastData& cast, CastDataTarget& record) {
    Entity& target = *record.Target;
    // What was done to an earlier target may have made this one inactive, so it is asked here and
    // not when the targets are collected.
    if (!cast.Output || !target.IsActive()) return;
    const AbilityOutput& output = *cast.Output;
    Entity& producer = *cast.Producer;
    if (output.damage) DoDmg(cast, record);
    if (output.cooldownRefund) DoCooldownRefund(cast, target, *output.cooldownRefund);
    // Only the first target turns the producer; otherwise it would end up facing the last one. The
    // producer itself gives no direction.
    if (output.faceTarget && &target != &producer && &target == cast.FirstTarget()) {
        const FVector way = target.Position() - producer.Position();
        if (way.HasMagnitude()) producer.SetFacing(way.Normalized());
    }
    // Asked again because the damage above may have ended the target. The later steps do not ask,
    // so a target killed by this hit still spawns its entity and sets off its sub-abilities.
    if (target.IsActive()) ApplyEffects(cast, target);
    if (output.spawnEntity()) SpawnEntity(cast, record);
    CastSubAbilities(cast, target);
    // Comes after the sub-abilities, so whatever they do at once to this target meets it without
    // the new shield.
    if (output.shield) target.Shield->Add(cast.GetModified(output.shield->amount));
    if (output.removeFromWorld) target.MarkForRemoval();
    if (output.screenShake) ShakeScreens(cast, target, *output.screenShake);
}

void WorldAbilityOutputs::ApplyEffects(CastData& cast, Entity& target) {
    // Removal comes before giving, so an effect that is in both lists is taken off and then given
    // afresh.
    for (const EffectTemplate* effect : cast.Output->removeEffects()) {
        if (effect) target.Effects->RemoveEffect(*effect);
    }
    for (const Tag* tag : cast.Output->removeEffectsWithTag()) {
        if (tag) target.Effects->RemoveEffectsWithTag(*tag);
    }
    target.Effects->Add(cast.Output->giveEffects(), *cast.Producer, cast);
}

// Everything the entity needs is set before it joins World->Entities, so whatever runs on adding
// finds its cast, modifiers and position in place. It belongs to the producer's owner.
void WorldAbilityOutputs::SpawnEntity(CastData& cast, CastDataTarget& target) {
    Entity& entity = World->entityFactory->Create(cast.Output->spawnEntity(), cast.Producer->Owner);
    entity.ParentCastData = cast;
    entity.ParentCastDataTarget = cast.IndexOf(target);
    if (cast.Modifiers) entity.Modifiers->Add(*cast.Modifiers);
    const FVector position = GetSpawnPosition(cast, *target.Target);
    entity.SetPosition(position);
    entity.SetTargetPosition(position);
    World->Entities->Add(entity);
}

// With the producer at x = 0, the target at x = 10 and a value of 2, AtTargetEntity gives x = 8,
// as it steps back from the target towards the producer. For the lerps the value is a share of the
// way, so 0.5 gives x = 5. Modifiers of the cast change the value in each case.
FVector WorldAbilityOutputs::GetSpawnPosition(const CastData& cast, const Entity& target) const {
    const FixedNumber value = cast.GetModified(cast.Output->spawnPositionValue);
    const FVector self = cast.Producer->Position();
    switch (cast.Output->spawnPosition) {
        case SpawnEntityPositioning::AtTargetEntity:
            return Towards(target.Position(), self, value);
        case SpawnEntityPositioning::AtTargetPosition:
            return Towards(cast.TargetPosition, self, value);
        case SpawnEntityPositioning::SelfToTargetEntityLerp:
            return FVector::LerpUnclamped(self, target.Position(), value);
        case SpawnEntityPositioning::SelfToTargetPositionLerp:
            return FVector::LerpUnclamped(self, cast.TargetPosition, value);
        case SpawnEntityPositioning::SelfTowardsTargetPosition:
            return Towards(self, cast.TargetPosition, value);
        default:
            return value == 0 ? self : FVector::MoveTowards(self, target.Position(), value);
    }
}

// With ProducerToTarget the producer casts at the target's position. Otherwise the entity of the
// producer's owner casts, and without one the ability is skipped. ProducerToProducer aims at that
// caster's own position and is the only type that does not ask whether the ability may hit the
// target.
void WorldAbilityOutputs::CastSubAbilities(CastData& cast, Entity& target) {
    for (const AbilityTemplate* ability : cast.Output->subAbilities()) {
        if (!ability) continue;
        Entity* source = cast.SourceProducer;
        Entity* caster = cast.Producer;
        FVector at = target.Position();
        if (cast.Output->subAbilityTargetType != SubAbilityTargetType::ProducerToTarget) {
            caster = HeroOf(cast.Producer);
            if (!caster) continue;
        }
        if (cast.Output->subAbilityTargetType == SubAbilityTargetType::ProducerToProducer) {
            at = caster->Position();
            source = HeroOf(source);
        } else if (!WorldAbilityTargeting::TargetingMatches(*caster, *ability, target)) {
            continue;
        }
        caster->Abilities->Cast(*ability, at, source, cast.Modifiers);
    }
}

void WorldAbilityOutputs::ShakeScreens(const CastData& cast, Entity& target,
                                       const ScreenShakeTemplate& shake) {
    for (const auto& entry : shake.entries) {
        const ScreenShakeTypeTemplate* type = entry ? entry->shakeType() : nullptr;
        if (!type) continue;
        // Target and caster are independent, so one entry can shake both. As this runs per target,
        // a cast with three active targets signals the caster three times.
        if (entry->onTarget) target.Visual->ScreenShake.TryDispatch(*type);
        Entity* caster = entry->onCaster ? GetRootProducer(cast) : nullptr;
        if (caster) caster->Visual->ScreenShake.TryDispatch(*type);
    }
}

void WorldAbilityOutputs::DoCooldownRefund(CastData& cast, Entity& target,
                                           const CooldownRefundTemplate& refund) {
    // Here self is the producer and other is the target just hit, so the refund can go to either
    // side or to their parents.
    Entity* entity =
        GetEntityOutputTarget(refund.target, cast.Producer, cast.SourceProducer, &target);
    const AbilityTemplate* ability =
        entity ? entity->Gear->GetBaseWeaponAbility(refund.weapon) : nullptr;
    if (!ability) return;
    // A reference, so the assignment below changes the ability's state itself. With 3 left and a
    // refund of 5 the result is 0, not -2.
    FixedNumber& left = entity->Abilities->GetState(*ability).CooldownLeft;
    left = FixedMath::Max(FixedNumber::Zero, left - cast.GetModified(refund.refundSecs));
}

void WorldAbilityOutputs::ApplyCombo(Entity* producer, const ComboCounterOutput& output,
                                     int targetCount) {
    if (!producer || !output.effect()) return;
    if (auto* counter = ComboCounterUtils::FindEffectComponent(producer, output.effect())) {
        // With a giveAmount of 2 and three targets this adds 6 if multiplied by targets, else 2.
        counter->AddToCounter(output.giveAmount * (output.multiplyByTargetsHit ? targetCount : 1));
    } else {
        Logger::Warn("Trying to add a combo counter to an effect (" + output.effect()->id +
                     ") but it doesn't have the ComboCounterEffect component on it.");
    }
}

// Both bounds are inclusive and entries may overlap: with ranges 1 to 2 and 2 to 4, two targets
// bring the effects of both. They go to the producer, not to the targets.
void WorldAbilityOutputs::ApplyEffectsByTargetCount(CastData& cast, int targetCount) {
    for (const auto& entry : cast.Ability->effectsByTargetCount) {
        if (entry->minCount <= targetCount && targetCount <= entry->maxCount) {
            cast.Producer->Effects->Add(entry->effects(), *cast.Producer, cast);
        }
    }
}

}  // namespace grindle
