#include "simulation/core/world_random.h"

#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"

namespace grindle {
namespace {

// The rest of dividing a draw. One draw is negative, the smallest number, and its rest is turned
// round: a place in a list cannot be.
int Rest(int draw, int64_t span) {
    const int64_t rest = draw % span;
    return static_cast<int>(rest < 0 ? -rest : rest);
}

}  // namespace

void WorldRandom::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    SetSeed(Setup->InitialSeed());
}

int WorldRandom::NextIndex(int count) {
    return count < 1 ? 0 : Rest(GetNext(), count);
}

int64_t WorldRandom::GetRawValue() {
    if (World) World->IO->AssertTicking();
    return GetNext() & 65535;
}

int WorldRandom::Range(int minInclusive, int maxExclusive) {
    if (minInclusive == maxExclusive) return maxExclusive;
    return minInclusive + Rest(GetNext(), int64_t{maxExclusive} - minInclusive);
}

int64_t WorldRandom::RangeRaw(int64_t rawMinInclusive, int64_t rawMaxExclusive) {
    return rawMinInclusive +
           FixedNumber::Multiply(GetRawValue(), rawMaxExclusive - rawMinInclusive);
}

FixedNumber WorldRandom::Range(FixedNumber minInclusive, FixedNumber maxExclusive) {
    const FixedNumber span = maxExclusive - minInclusive;
    return span == 0 ? minInclusive : minInclusive + GetValue() * span;
}

int WorldRandom::RangeWithPossibleInvert(int minInclusive, int maxExclusive) {
    const int value = Range(minInclusive, maxExclusive);
    return GetRawValue() < FixedNumber::RawHalf ? value : -value;
}

bool WorldRandom::Chance(FixedNumber probability) {
    if (probability >= FixedNumber::One) return true;
    if (probability <= 0) return false;
    return probability.RawValue >= GetRawValue();
}

bool WorldRandom::Chance2dp(int hundredths) {
    if (hundredths > 99) return true;
    if (hundredths < 1) return false;
    return GetNext() % 100 <= hundredths;
}

FVector WorldRandom::CircularRange(FixedNumber minInclusive, FixedNumber maxExclusive) {
    const FixedNumber turn = GetValue();
    const FixedNumber radius = Range(minInclusive, maxExclusive);
    const FixedNumber angle = turn * FixedMath::PIx2;
    return FVector(FixedMath::Cos(angle), FixedMath::Sin(angle)) * radius;
}

}  // namespace grindle
