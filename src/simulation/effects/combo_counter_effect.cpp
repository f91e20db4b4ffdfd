/*
 * Keeps a count between zero and a cap, drops it to zero when no gain comes in time, and reports
 * each change to listeners. Tick resets through AddToCounter, so a timeout is reported like any
 * other change.
 */
#include "simulation/effects/combo_counter_effect.h"

#include <algorithm>

#include "simulation/core/world.h"
#include "simulation/effects/entity_effects.h"

namespace grindle {

void ComboCounterEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    counter_ = settings.startingAmount;
}

void ComboCounterEffect::AddToCounter(int amount) {
    const int before = counter_;
    // With a cap of 5, 4 plus 3 gives 5, and 1 minus 3 gives 0.
    counter_ = std::max(0, std::min(before + amount, settings.maximumCap));
    // A gain at the cap still renews the timeout, though the count stays and no event goes out.
    if (amount > 0 && HasTimeout()) {
        timeoutWorldTime_ =
            World->Time() + FixedNumber::FromThreeDecimal(settings.timeOutResetSecs3dp);
    }
    if (counter_ != before) Changed.TryDispatch(before, counter_);
}

void ComboCounterEffect::Tick() {
    if (timeoutWorldTime_ <= 0 || World->Time() <= timeoutWorldTime_) return;
    AddToCounter(-counter_);
    // Zero means that no timeout is running.
    timeoutWorldTime_ = FixedNumber::Zero;
}

bool ComboCounterEffect::ConditionPasses(const ComboCounterCondition& condition) const {
    // A negative bound is no limit: a minimum of 3 with a maximum of -1 passes from 3 up.
    return (condition.minimumAmount < 0 || counter_ >= condition.minimumAmount) &&
           (condition.maximumAmount < 0 || counter_ <= condition.maximumAmount);
}

ComboCounterEffect* ComboCounterUtils::FindEffectComponent(const Entity* entity,
                                                           const EffectTemplate* effect) {
    const EffectGroup* group = entity && effect ? entity->Effects->FindEffect(*effect) : nullptr;
    return group ? group->Find<ComboCounterEffect>() : nullptr;
}

ComboCounterEffect* ComboCounterUtils::FindFirstEffectComponent(const Entity* entity) {
    return entity ? entity->Effects->FindEffect<ComboCounterEffect>() : nullptr;
}

bool ComboCounterUtils::ConditionPasses(const Entity& entity,
                                        const ComboCounterCondition* condition) {
    const auto* counter = condition ? FindEffectComponent(&entity, condition->effect()) : nullptr;
    // Passes when there is no condition, or when the entity lacks the counter it names.
    return !counter || counter->ConditionPasses(*condition);
}

}  // namespace grindle
