#include "simulation/players/player_stats.h"

#include "config/meta/rewards.h"
#include "config/transfer/profile.h"

namespace grindle {

FixedNumber PlayerStats::Get(PlayerStatKey key) const {
    for (const auto& [known, value] : values_) {
        if (known == key) return value;
    }
    return FixedNumber::Zero;
}

void PlayerStats::Set(PlayerStatKey key, FixedNumber value) {
    for (auto& [known, stored] : values_) {
        if (known == key) {
            stored = value;
            return;
        }
    }
    values_.emplace_back(key, value);
}

void PlayerStats::SetIfMore(PlayerStatKey key, FixedNumber value) {
    if (Get(key) < value) Set(key, value);
}

void PlayerStats::Add(const PlayerStats& other) {
    for (const auto& [key, value] : other.values_) Add(key, value);
}

FixedNumber PlayerStats::GetTotalNumberOfGames() const {
    return Get(PlayerStatKey::GamesWon) + Get(PlayerStatKey::GamesLost) +
           Get(PlayerStatKey::GamesDrew);
}

FixedNumber PlayerStats::GetTotalNumberOfRounds() const {
    return Get(PlayerStatKey::RoundsWon) + Get(PlayerStatKey::RoundsLost) +
           Get(PlayerStatKey::RoundsDrew);
}

List<Box<PlayerStatItem>> PlayerStats::GetTOs() const {
    List<Box<PlayerStatItem>> items;
    for (const auto& [key, value] : values_) {
        PlayerStatItem item;
        item.stat = key;
        item.valueRaw = value.RawValue;
        items.emplace_back(std::move(item));
    }
    return items;
}

void PlayerStats::PopulateFromTO(const PlayerStatsTO* statsTO) {
    if (!statsTO) return;
    Reset();
    for (const auto& item : statsTO->stats) Set(item->stat, FixedNumber(item->valueRaw));
}

}  // namespace grindle
