#pragma once

#include "config/gameplay/enums.h"
#include "foundation/math/fvector.h"
#include "foundation/pools/block_store.h"
#include "protostore/records/box.h"
#include "simulation/core/world_random.h"

namespace grindle {

class BufferIO;
class PlayerStats;
struct AbilityTemplate;
struct EntityTemplate;
struct GearTemplate;
struct LevelSceneTemplate;
struct PlayerStatCalc;
struct ValueModifier;
struct WorldLayoutTemplate;

// Small rules that several parts of the simulation and its neighbours share.
struct GameWorldUtils {
    // On the wire a position keeps 1/64 of a unit. A facing keeps 1/512, and is normalised by its
    // reader, who refuses one too long for that.
    static void WritePosition(BufferIO& output, FVector position);
    static FVector ReadPosition(BufferIO& input);
    static void WriteFacing(BufferIO& output, FVector facing);
    static FVector ReadFacing(BufferIO& input);

    // The weighted sum of some of a player's statistics.
    static FixedNumber GetScore(const List<Box<PlayerStatCalc>>& terms, const PlayerStats& stats);

    // Weakens a modifier: factor 0 leaves one that changes nothing, factor 1 the whole.
    static void Scale(ValueModifier& modifier, FixedNumber factor);

    // The scene's layout, or that of the scene it borrows one from.
    static const WorldLayoutTemplate* GetLayout(const LevelSceneTemplate* scene);
    static const AbilityTemplate* GetAssignedAbility(const GearTemplate& gear,
                                                     WeaponTypeAssignment weapon);
    static bool Matches(const GearTemplate* gear, const EntityTemplate* hero);
    static bool Matches(const GearTemplate* gear, const EntityTemplate* hero, GearSlot slot);
    // The order of heroes: the higher ordering first, then the lower id.
    static bool ComesBefore(const EntityTemplate& a, const EntityTemplate& b);

    // Shuffles: every item is taken out once and put back somewhere, but never at the end. That is
    // not quite fair, and part of the protocol, as is one draw for each item.
    template <class T>
    static void Randomise(List<T>& list, WorldRandom& random) {
        const int count = static_cast<int>(list.size());
        for (int i = count - 1; i >= 0; --i) {
            T item = std::move(list[static_cast<size_t>(i)]);
            list.erase(list.begin() + i);
            list.insert(list.begin() + random.Range(0, count - 1), std::move(item));
        }
    }
};

}  // namespace grindle
