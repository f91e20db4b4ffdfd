/*
 * Keeps the list of effect groups on an entity, from the request to the removal. Add refuses or
 * refreshes by activity, conflict and chance, and ForceAdd makes the group, listens to it and
 * starts it. Tick steps the groups and drops those whose cooldown is over, while the removing
 * methods end groups and drop them without waiting for it. Visual effects and the Added and
 * Removed signals follow from what the groups report through DelayComplete and Ended.
 */
#include "simulation/effects/entity_effects.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "config/gameplay/visuals.h"
#include "foundation/utils/lists.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/entities/entity_visual_hook.h"
#include "simulation/entities/world_entities.h"

namespace grindle {

void EntityEffects::SetParent(Entity&) {
    entity->Died.Add(Bind<&EntityEffects::OnDeath>(this));
    // These pass through Add like others, so their chance can still keep them out.
    AddSelf(Template().passiveEffects(), &Modifiers());
}

void EntityEffects::OnRemoved() {
    entity->Died.Remove(Bind<&EntityEffects::OnDeath>(this));
    EndAllEffects();
}

// --- Adding

void EntityEffects::AddSelf(const Templates& effects, ValueModifiers* modifiers) {
    for (const EffectTemplate* effect : effects) {
        if (effect) Add(*effect, entity, modifiers, nullptr);
    }
}

void EntityEffects::Add(const Templates& effects, Entity& giver, CastData& cast) {
    for (const EffectTemplate* effect : effects) {
        if (effect) Add(*effect, &giver, cast.Modifiers, &cast);
    }
}

EffectGroup* EntityEffects::Add(const EffectTemplate& effect, Entity* giver,
                                ValueModifiers* modifiers, CastData* cast) {
    // The conflict comes before the chance, so a running effect gets its longer life time without
    // a roll.
    if (!entity->IsActive() || !ResolveConflict(effect, modifiers)) return nullptr;
    const FixedNumber chance = ValueModifierUtils::GetModified(effect.chance, modifiers, 1);
    if (!World->Random->Chance(chance)) return nullptr;
    return &ForceAdd(effect, giver ? giver : entity, modifiers, cast);
}

// Whether to add an effect beside the same one that runs already.
bool EntityEffects::ResolveConflict(const EffectTemplate& effect, ValueModifiers* modifiers) {
    // A group that still waits for its delay counts as running; one that only cools down doesn't.
    const auto running = std::find_if(groups_.begin(), groups_.end(), [&](const auto& group) {
        return &group->Effect == &effect && !group->HasEnded();
    });
    if (running == groups_.end() || effect.conflictStrategy == EffectConflictStrategy::Add) {
        return true;
    }
    if (effect.conflictStrategy == EffectConflictStrategy::TakeMaxLifetime) {
        const FixedNumber life = ValueModifierUtils::GetModified(effect.lifeTime, modifiers);
        // With 2 seconds left and a new life time of 5 the running effect gets 5; with 8 left it
        // keeps 8. A new life time of 0 changes nothing.
        if (life > 0) (*running)->LifeLeft = FixedMath::Max((*running)->LifeLeft, life);
    }
    return false;
}

EffectGroup& EntityEffects::ForceAdd(const EffectTemplate& effect, Entity* giver,
                                     ValueModifiers* modifiers, CastData* cast) {
    EffectGroup& group =
        World->lifetimes.Make<EffectGroup>(*entity, effect, giver, modifiers, cast);
    // Listed before it starts, so that its components can already be found through FindEffect
    // while others start.
    groups_.push_back(group);
    // Has to come before Init, which sends DelayComplete at once when there is no delay.
    group.DelayComplete.Add(Bind<&EntityEffects::OnDelayComplete>(this));
    group.Init();
    // An effect that is over as soon as it starts is announced neither as added nor as removed. It
    // stays in the list until Tick drops it.
    if (group.HasEnded()) return group;
    group.Ended.Add(Bind<&EntityEffects::OnEffectGroupEnd>(this));
    Added.Dispatch(group);
    World->Entities->EffectAdded.Dispatch(group);
    if (IsVerbose()) Log("Added Effect ", effect.id, " to ", *entity);
    return group;
}

void EntityEffects::ToggleVfx(const EffectGroup& group, bool on) {
    const auto toggle = [on](Entity* on_, const VfxSet& vfxs) {
        if (!on_) return;
        if (on) {
            on_->Visual->StartVfxSet(vfxs);
        } else {
            on_->Visual->StopVfxSet(vfxs);
        }
    };
    toggle(entity, group.Effect.vfxs);
    for (const auto& other : group.Effect.targettedVfxs) {
        toggle(WorldAbilityOutputs::GetEntityOutputTarget(other->target, entity, group.EffectGiver,
                                                          group.EffectGiver),
               other->vfxs);
    }
}

void EntityEffects::OnDelayComplete(EffectGroup& group) {
    // DelayComplete also comes for groups that ended during their delay, and those must not show
    // anything.
    if (!group.HasEnded()) ToggleVfx(group, true);
}

void EntityEffects::OnEffectGroupEnd(EffectGroup& group) {
    group.Ended.Remove(Bind<&EntityEffects::OnEffectGroupEnd>(this));
    // The visual effects start only with the end of the delay, so before that there is nothing to
    // stop.
    if (group.IsDelayComplete()) ToggleVfx(group, false);
    Removed.Dispatch(group);
    if (IsVerbose()) Log("Removed Effect ", group.Effect.id, " from ", *entity);
}

// --- The list. Whatever a group does may add or remove others, so every walk goes by position.

void EntityEffects::Tick() {
    // Groups that a step appends lie beyond this count and wait for the next tick. The second test
    // in the loop covers a list that a step made shorter.
    size_t count = groups_.size();
    for (size_t i = 0; i < count && i < groups_.size();) {
        // Holds the group, because its own step may take it out of the list.
        const Ref<EffectGroup> group = groups_[i];
        if (group->NeedsRemoving()) {
            // The next group moves into this place, so the position stays. Of three groups with
            // the second one done, the third is now at 1 and the count is 2.
            groups_.erase(groups_.begin() + static_cast<ptrdiff_t>(i));
            --count;
        } else {
            group->Tick();
            ++i;
        }
    }
}

template <class Matches>
void EntityEffects::EndAndRemove(Matches matches) {
    size_t count = groups_.size();
    for (size_t i = 0; i < count && i < groups_.size();) {
        const Ref<EffectGroup> group = groups_[i];
        if (!matches(*group)) {
            ++i;
            continue;
        }
        group->End();
        // Searches for the group instead of using the position, which End may have shifted.
        std::erase(groups_, group);
        --count;
    }
}

void EntityEffects::RemoveEffect(const EffectTemplate& effect) {
    // Takes out each group of this effect, also those that only cool down.
    EndAndRemove([&](const EffectGroup& group) { return &group.Effect == &effect; });
}

void EntityEffects::RemoveEffectsWithTag(const Tag& tag) {
    EndAndRemove([&](const EffectGroup& group) {
        const auto& tags = group.Effect.tags_id;
        return Contains(tags, tag.id);
    });
}

void EntityEffects::EndAllEffects() {
    // Goes from the newest to the oldest. Ending one group may take out others, hence the second
    // look at the size.
    for (size_t i = groups_.size(); i-- > 0;) {
        if (i < groups_.size()) Ref<EffectGroup>(groups_[i])->End();
    }
    groups_.clear();
}

EffectGroup* EntityEffects::FindEffect(const EffectTemplate& effect) const {
    for (const Ref<EffectGroup>& group : groups_) {
        // Gives the oldest match, which may still wait for its delay or have ended already;
        // callers that need a running one have to ask the group.
        if (&group->Effect == &effect) return group;
    }
    return nullptr;
}

}  // namespace grindle
