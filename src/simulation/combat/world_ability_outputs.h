#pragma once

#include <vector>

#include "config/gameplay/enums.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/combat/cast_data.h"
#include "simulation/core/component.h"

namespace grindle {

struct AbilityOutput;
struct ComboCounterOutput;
struct CooldownRefundTemplate;
struct EffectsByTargetCountTemplate;
struct ScreenShakeTemplate;

// What a cast does once its targets are known: damage, healing, effects, spawned entities, further
// casts. Everything happens at once and in a fixed order, and what follows from a step happens
// inside it, before the next.
class WorldAbilityOutputs : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "WorldAbilityOutputs"; }
    int Ordering() const override { return 15; }

    FastSignal<CastData&> ProducedAbility;  // of everybody, once the cast has done everything

    void Deploy(CastData& cast);
    // Deploys an output on its own, between two entities that are named by their relation to the
    // others. Without `other` that is the original caster.
    void DeployDirectOutput(const AbilityOutput* output, AbilityOutputTarget from,
                            AbilityOutputTarget to, Entity& self, Entity* originalCaster,
                            Entity* other, ValueModifiers* modifiers);
    void DeployDirectOutput(const AbilityOutput* output, Entity& producer, Entity& target,
                            ValueModifiers* modifiers = nullptr);

    // The entity that an output means; null only when the one that it asks for is.
    static Entity* GetEntityOutputTarget(AbilityOutputTarget target, Entity* self,
                                         Entity* originalCaster, Entity* other);

  private:
    void ApplyOutputTo(CastData& cast, CastDataTarget& target);
    void ApplyEffects(CastData& cast, Entity& target);
    void SpawnEntity(CastData& cast, CastDataTarget& target);
    FVector GetSpawnPosition(const CastData& cast, const Entity& target) const;
    void CastSubAbilities(CastData& cast, Entity& target);
    void ShakeScreens(const CastData& cast, Entity& target, const ScreenShakeTemplate& shake);
    void DoCooldownRefund(CastData& cast, Entity& target, const CooldownRefundTemplate& refund);
    void ApplyCombo(Entity* producer, const ComboCounterOutput& output, int targetCount);
    void ApplyEffectsByTargetCount(CastData& cast, int targetCount);

    void DoDmg(CastData& cast, CastDataTarget& target);
    FixedNumber RollDamage(const CastData& cast, const CastDataTarget& target) const;
    // Limits a hit to what the target can take, and returns whether it kills.
    bool LimitDamage(CastDataTarget& target) const;
    void LogDamage(const CastData& cast, const CastDataTarget& target, FixedNumber newHealth) const;

    int depth_ = 0;
};

}  // namespace grindle
