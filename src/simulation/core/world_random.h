#pragma once

#include <array>

#include "foundation/math/fvector.h"
#include "foundation/random/qz_random.h"
#include "simulation/core/component.h"

namespace grindle {

// The only source of chance in a match. Every participant draws the same numbers in the same order,
// so not only the values but the count of draws of each operation is part of the match protocol:
// where the outcome is certain, nothing is drawn.
class WorldRandom : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "WorldRandom"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    void SetSeed(int newSeed) { generator_.SetSeed(newSeed); }
    // The first number of the generator's present state, not the seed that it began with.
    int FirstSeed() const { return State()[0]; }
    std::array<int, 2> State() const { return generator_.State(); }
    void SetState(std::array<int, 2> state) { generator_ = QZRandom(state); }

    int GetNext() { return generator_.GetNext(); }
    // A place in a list of that length; 0 without a draw when there is none to choose.
    int NextIndex(int count);

    // Draws that take or give fixed-point numbers may only be used inside a frame.
    int64_t GetRawValue();
    FixedNumber GetValue() { return FixedNumber(GetRawValue()); }  // 0 up to, not including, 1
    int Range(int minInclusive, int maxExclusive);
    int64_t RangeRaw(int64_t rawMinInclusive, int64_t rawMaxExclusive);
    FixedNumber Range(FixedNumber minInclusive, FixedNumber maxExclusive);
    int RangeWithPossibleInvert(int minInclusive, int maxExclusive);
    bool Chance(FixedNumber probability);
    bool Chance2dp(int hundredths);
    // A random point of a ring around the origin.
    FVector CircularRange(FixedNumber minInclusive, FixedNumber maxExclusive);

  private:
    QZRandom generator_;
};

}  // namespace grindle
