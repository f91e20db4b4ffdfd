/*
 * Favours one remembered target whenever the carrier's targets are sorted. The lock is dropped
 * when its time is up, the target is removed, no targets are offered or the effect ends.
 */
#include "simulation/effects/target_lockon_effect.h"

#include <algorithm>

#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_targeting.h"
#include "simulation/core/world.h"

namespace grindle {

void TargetLockonEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    entity->Abilities->RegisterTargetingPlugin(*this, &group);
}

void TargetLockonEffect::End() {
    entity->Abilities->UnRegisterTargetingPlugin(*this);
    TrackEntity(nullptr);
}

void TargetLockonEffect::TrackEntity(Entity* target) {
    const auto onRemoved = Bind<&TargetLockonEffect::OnTrackingTargetRemoved>(this);
    // The handler leaves the old target before the new one gets it, so only the tracked target can
    // clear the lock.
    if (target_) target_->Removed.Remove(onRemoved);
    target_ = target;
    if (!target_) return;
    target_->Removed.Add(onRemoved);
    // The time runs from taking the lock; finding the same target again does not renew it.
    timeoutTime_ = World->Time() + FixedNumber::FromThreeDecimal(settings.timeout3dp);
}

void TargetLockonEffect::Tick() {
    if (target_ && World->Time() > timeoutTime_) TrackEntity(nullptr);
}

void TargetLockonEffect::SortTargets(List<CastDataTarget>& targets) {
    if (targets.empty()) return TrackEntity(nullptr);
    const auto locked = std::find_if(targets.begin(), targets.end(), [&](const auto& target) {
        return target_ && target.Target.Get() == target_.Get();
    });
    if (locked == targets.end()) return TrackEntity(targets[0].Target);
    // The bonus changes the order, so the list is sorted again.
    locked->Score += settings.additionalScoreForLockedOn;
    std::sort(targets.begin(), targets.end(), WorldAbilityTargeting::ComesBefore);
}

}  // namespace grindle
