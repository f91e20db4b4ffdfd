/*
 * Declares a targeting plugin that remembers one target and a time limit, both of which are set
 * through TrackEntity.
 */
#pragma once

#include "config/gameplay/effects_weapons.h"
#include "simulation/combat/weapon_plugin.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

// Makes the carrier's casts stay with one target for a while.
class TargetLockonEffect : public AbstractEntityEffect<TargetLockonEffectTemplate>,
                           public ITargetingPlugin {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "TargetLockonEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;
    void End() override;

    bool WantsToSortTargets() const override { return true; }
    void SortTargets(List<CastDataTarget>& targets) override;

  private:
    // Replaces the lock; null only clears it.
    void TrackEntity(Entity* target);
    void OnTrackingTargetRemoved(Entity&) { TrackEntity(nullptr); }

    // Null while nothing is locked.
    Ref<Entity> target_;
    // World time after which Tick lets go; it has no meaning without a target.
    FixedNumber timeoutTime_;
};

}  // namespace grindle
