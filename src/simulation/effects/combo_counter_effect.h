#pragma once

#include "config/gameplay/effects_weapons.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

// A counter that hits raise and idleness empties.
class ComboCounterEffect : public AbstractEntityEffect<ComboCounterEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "ComboCounterEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;

    int GetCounter() const { return counter_; }
    int GetMaximumCap() const { return settings.maximumCap; }
    bool HasTimeout() const { return settings.timeOutResetSecs3dp > 0; }
    // Every gain of the counter starts the time-out anew.
    void AddToCounter(int amount);
    bool ConditionPasses(const ComboCounterCondition& condition) const;

    FastSignal<int, int> Changed;  // before, after

  private:
    int counter_ = 0;
    FixedNumber timeoutWorldTime_;  // 0: none is running
};

struct ComboCounterUtils {
    static ComboCounterEffect* FindEffectComponent(const Entity* entity,
                                                   const EffectTemplate* effect);
    static ComboCounterEffect* FindFirstEffectComponent(const Entity* entity);
    // A condition passes where there is no counter, because there is nothing to fail.
    static bool ConditionPasses(const Entity& entity, const ComboCounterCondition* condition);
};

}  // namespace grindle
