#pragma once

#include "foundation/locks/locker.h"

namespace grindle {

// A number that several may multiply, each for as long as he holds his token.
class FloatsStack {
  public:
    float BaseValue = 0;

    explicit FloatsStack(float base = 0) : BaseValue(base) {}

    [[nodiscard]] LockToken Multiply(float factor) { return factors_.RetainTokenFor(factor); }
    float Value() const {
        float value = BaseValue;
        for (int i = 0; i < factors_.NumberOfLocks(); ++i) value *= factors_.Held(i);
        return value;
    }

  private:
    CustomLocker<float> factors_;
};

}  // namespace grindle
