/*
 * Works out a number from a base, or from a tracked configured value, and the holds taken on it,
 * and caches it until OnChanged runs. OnChanged drops the cache before it tells listeners, so one
 * who asks at once gets the new number.
 */
#include "simulation/entities/numbers_stack.h"

namespace grindle {

void NumbersStack::OnChanged() {
    finalValue_.reset();
    Changed.TryDispatch();
}

void NumbersStack::SetBaseValue(FixedNumber value) {
    if (value == baseValue_) return;
    baseValue_ = value;
    OnChanged();
}

FixedNumber NumbersStack::Value() const {
    if (finalValue_) return *finalValue_;
    FixedNumber value = baseValue_;
    if (trackedValue_) {
        value = ValueModifierUtils::GetModified(trackedValue_, trackedModifiers_, baseValue_);
    }
    FixedNumber added;
    // Base 100 under times 2, plus 10 and times 0.5 gives 100 + 10 = 110: amounts are never
    // multiplied.
    for (int i = 0; i < NumberOfLocks(); ++i) {
        value *= Held(i).multiply;
        added += Held(i).add;
    }
    finalValue_ = value + added;
    return *finalValue_;
}

LockToken NumbersStack::Multiply(FixedNumber factor) {
    const LockToken token = RetainTokenFor({.multiply = factor});
    if (factor != FixedNumber::One) OnChanged();
    return token;
}

LockToken NumbersStack::Add(FixedNumber amount) {
    const LockToken token = RetainTokenFor({.add = amount});
    if (amount != FixedNumber::Zero) OnChanged();
    return token;
}

void NumbersStack::StartTrackModifiableValue(const ModifiableValue* value,
                                             ValueModifiers& modifiers) {
    // Unbinds from the modifiers followed so far, which would otherwise go on calling OnChanged.
    StopTrackModifiableValue();
    if (!value) return;
    trackedValue_ = value;
    trackedModifiers_ = &modifiers;
    modifiers.Changed.Add(Bind<&NumbersStack::OnChanged>(this));
    OnChanged();
}

void NumbersStack::StopTrackModifiableValue() {
    if (!trackedValue_) return;
    trackedModifiers_->Changed.Remove(Bind<&NumbersStack::OnChanged>(this));
    trackedValue_ = nullptr;
    trackedModifiers_ = nullptr;
}

}  // namespace grindle
