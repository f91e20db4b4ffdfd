#pragma once

#include <optional>

#include "config/modifiers/value_modifiers.h"
#include "foundation/locks/locker.h"

namespace grindle {

// A number that many may bend for a time, each without regard to the others: a speed, a maximum
// health, a scale. Whoever takes a hold undoes just that one by releasing its token.
struct StackHold {
    FixedNumber multiply = FixedNumber::One;
    FixedNumber add = FixedNumber::Zero;
};

class NumbersStack : public CustomLocker<StackHold> {
  public:
    explicit NumbersStack(FixedNumber baseValue = FixedNumber::Zero) : baseValue_(baseValue) {}

    FastSignal<> Changed;

    FixedNumber BaseValue() const { return baseValue_; }
    void SetBaseValue(FixedNumber value);
    // The base times every factor in the order they were taken, then plus every amount.
    FixedNumber Value() const;

    [[nodiscard]] LockToken Multiply(FixedNumber factor);
    [[nodiscard]] LockToken Add(FixedNumber amount);

    // Takes the number's base from a configured value under modifiers, and follows their changes.
    void StartTrackModifiableValue(const ModifiableValue* value, ValueModifiers& modifiers);
    void StopTrackModifiableValue();

  protected:
    void OnHoldReleased() override { OnChanged(); }

  private:
    void OnChanged();

    FixedNumber baseValue_;
    mutable std::optional<FixedNumber> finalValue_;
    const ModifiableValue* trackedValue_ = nullptr;
    ValueModifiers* trackedModifiers_ = nullptr;
};

}  // namespace grindle
