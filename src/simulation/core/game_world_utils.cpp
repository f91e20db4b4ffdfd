/*
 * Holds stateless rules shared across the simulation: the wire format of positions and facings,
 * the score of a player, the weakening of modifiers, and lookups and ordering for layouts, gear
 * and heroes. Each writer and its reader share one shift, so the two must change together.
 */
#include "simulation/core/game_world_utils.h"

#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/layout.h"
#include "config/gameplay/levels.h"
#include "config/gameplay/modifiers.h"
#include "config/meta/rewards.h"
#include "foundation/bytes/buffer_io.h"
#include "foundation/core/errors.h"
#include "foundation/utils/lists.h"
#include "simulation/players/player_stats.h"

namespace grindle {
namespace {

constexpr int kPositionShift = 10;
constexpr int kFacingShift = 7;

// The shift drops the low bits and so rounds down, also below zero: a raw 65536 is sent as 64, a
// raw -1 as -1, which is read back as -1024.
void Write(BufferIO& output, FVector vector, int shift) {
    output.Write(static_cast<int>(vector.rawX >> shift));
    output.Write(static_cast<int>(vector.rawY >> shift));
}

FVector Read(BufferIO& input, int shift) {
    // Two statements fix that x is read before y, which arguments of one call would not. The
    // 64-bit type keeps the multiplication below from overflowing an int.
    const int64_t x = input.ReadInt();
    const int64_t y = input.ReadInt();
    return FVector::FromRaw(x * (1 << shift), y * (1 << shift));
}

// Scales only the distance from the neutral value: 1500 around one with factor 0.5 gives 1250,
// while 200 around zero gives 100.
int Scaled(int thousandths, FixedNumber neutral, FixedNumber factor) {
    const FixedNumber value = FixedNumber::FromThreeDecimal(thousandths);
    return (neutral + (value - neutral) * factor).To3DecimalPlaces();
}

}  // namespace

void GameWorldUtils::WritePosition(BufferIO& output, FVector position) {
    Write(output, position, kPositionShift);
}
FVector GameWorldUtils::ReadPosition(BufferIO& input) {
    return Read(input, kPositionShift);
}
void GameWorldUtils::WriteFacing(BufferIO& output, FVector facing) {
    Write(output, facing, kFacingShift);
}
FVector GameWorldUtils::ReadFacing(BufferIO& input) {
    constexpr FixedNumber kLongest(int64_t{1} << (20 + kFacingShift));
    const FVector facing = Read(input, kFacingShift);
    // Checked before normalising, on each axis: 2048 units is the longest that passes.
    if (FixedMath::Abs(facing.X()) > kLongest || FixedMath::Abs(facing.Y()) > kLongest) {
        throw ArgumentError("No direction: " + facing.ToString());
    }
    return facing.Normalized();
}

FixedNumber GameWorldUtils::GetScore(const List<Box<PlayerStatCalc>>& terms,
                                     const PlayerStats& stats) {
    FixedNumber sum;
    for (const auto& term : terms) {
        const FixedNumber value =
            stats.Get(term->stat) * FixedNumber::FromThreeDecimal(term->multiplier3dp);
        const FixedNumber min = FixedNumber::FromThreeDecimal(term->min3dp);
        // A max3dp of 0 means no upper limit, while the minimum holds in any case. A statistic of
        // 12 with a multiplier of 500 is worth 6, or 4 if max3dp is 4000.
        sum += term->max3dp == 0
                   ? FixedMath::Max(value, min)
                   : FixedMath::Clamp(value, min, FixedNumber::FromThreeDecimal(term->max3dp));
    }
    return sum;
}

void GameWorldUtils::Scale(ValueModifier& modifier, FixedNumber factor) {
    // The two added parts change nothing at 0, the two multipliers below at 1, so each pair needs
    // its own neutral value.
    modifier.add3dp = Scaled(modifier.add3dp, FixedNumber::Zero, factor);
    modifier.multiplyOnBase3dp = Scaled(modifier.multiplyOnBase3dp, FixedNumber::Zero, factor);
    modifier.multiply3dp = Scaled(modifier.multiply3dp, FixedNumber::One, factor);
    modifier.multiplyOnMods3dp = Scaled(modifier.multiplyOnMods3dp, FixedNumber::One, factor);
}

const WorldLayoutTemplate* GameWorldUtils::GetLayout(const LevelSceneTemplate* scene) {
    if (!scene) return nullptr;
    if (scene->layout) return scene->layout.Get();
    // Borrowing goes one step only: a lender that borrows its own layout gives null.
    const LevelSceneTemplate* lender = scene->useLayoutFromScene();
    return lender ? lender->layout.Get() : nullptr;
}

const AbilityTemplate* GameWorldUtils::GetAssignedAbility(const GearTemplate& gear,
                                                          WeaponTypeAssignment weapon) {
    switch (weapon) {
        case WeaponTypeAssignment::Primary:
            return gear.primaryAbility();
        case WeaponTypeAssignment::Secondary:
            return gear.secondaryAbility();
        case WeaponTypeAssignment::Tertiary:
            return gear.tertiaryAbility();
        case WeaponTypeAssignment::Quaternary:
            return gear.quaternaryAbility();
        case WeaponTypeAssignment::Ultimate:
            return gear.ultimateAbility();
        case WeaponTypeAssignment::Ultimate2:
            return gear.ultimateAbility2();
        case WeaponTypeAssignment::Ultimate3:
            return gear.ultimateAbility3();
        case WeaponTypeAssignment::AutoAttack:
            return gear.autoAttackAbility();
        default:
            return nullptr;
    }
}

bool GameWorldUtils::Matches(const GearTemplate* gear, const EntityTemplate* hero) {
    return gear && hero && Contains(gear->owners_id, hero->id);
}
bool GameWorldUtils::Matches(const GearTemplate* gear, const EntityTemplate* hero, GearSlot slot) {
    // The first test also rules out null, so the slot can be read after it.
    return Matches(gear, hero) && gear->slot == slot;
}

bool GameWorldUtils::ComesBefore(const EntityTemplate& a, const EntityTemplate& b) {
    // The id settles equal orderings, so the order does not depend on how the list was arranged
    // before.
    return a.ordering != b.ordering ? a.ordering > b.ordering : a.id < b.id;
}

}  // namespace grindle
