#pragma once

#include <utility>

#include "config/gameplay/enums.h"
#include "foundation/math/fixed_number.h"
#include "foundation/pools/block_store.h"
#include "protostore/records/box.h"

namespace grindle {

struct PlayerStatItem;
struct PlayerStatsTO;

// A player's figures: of a match, of one life of a hero, or of all matches so far.
class PlayerStats {
  public:
    FixedNumber Get(PlayerStatKey key) const;
    void Set(PlayerStatKey key, FixedNumber value);
    void SetIfMore(PlayerStatKey key, FixedNumber value);
    void Add(PlayerStatKey key, FixedNumber value) { Set(key, Get(key) + value); }
    void AddOne(PlayerStatKey key) { Add(key, FixedNumber::One); }
    void Add(const PlayerStats& other);
    void Reset() { values_.clear(); }

    FixedNumber GetTotalNumberOfGames() const;
    FixedNumber GetTotalNumberOfRounds() const;

    // The figures as the profile stores them, in the order in which they were first set.
    List<Box<PlayerStatItem>> GetTOs() const;
    void PopulateFromTO(const PlayerStatsTO* statsTO);

  private:
    List<std::pair<PlayerStatKey, FixedNumber>> values_;
};

}  // namespace grindle
