/*
 * Reads level tables for heroes, gear, cards, players and divisions, and turns gained or lost
 * points into levels. Levels count from 1, and points are progress within the current level rather
 * than a lifetime total. The different tables share one algorithm through a function that gives
 * the cost of reaching a level, where a negative cost means that there is no such level. Callers
 * therefore need no separate check for the end of a table.
 */
#include "config/rules/levels.h"

#include <algorithm>
#include <limits>

#include "config/root/game_config_cache.h"

namespace grindle {
namespace {

// The first level of gear that has what is wanted; the top level when none has.
template <class Wanted>
int FirstLevel(const GearTemplate& gear, Wanted wanted) {
    const GearLevelsTemplate* table = gear.leveling();
    const int top = table ? static_cast<int>(table->levels.size()) : 0;
    int level = 1;
    // Stops before reading the top row, as the top level is the answer whether or not it has what
    // is wanted. Without a table the result is 1.
    while (level < top) {
        const GearLevelTemplate* row = GetGearLevel(table, level);
        if (row && wanted(*row)) break;
        ++level;
    }
    return level;
}

template <class Level>
int XpOf(const Level* level) {
    return level ? level->xpRequired : -1;
}

// The returned function holds only the pointer, so the table must outlive it.
XpRequired HeroXp(const HeroLevelsTemplate* table) {
    return [=](int level) { return XpOf(GetHeroLevel(table, level)); };
}

}  // namespace

const HeroLevelTemplate* GetHeroLevel(const HeroLevelsTemplate* table, int level) {
    return table ? LevelOf(table->levels, level) : nullptr;
}

const GearLevelTemplate* GetGearLevel(const GearLevelsTemplate* table, int level) {
    return table ? LevelOf(table->levels, level) : nullptr;
}

const CharacterCardLevelTemplate* GetCardLevel(const CharacterCardLevelsTemplate* table,
                                               int level) {
    return table ? LevelOf(table->levels, level) : nullptr;
}

int GetMaxCardLevel(const CharacterCardLevelsTemplate* table) {
    return table ? static_cast<int>(table->levels.size()) : 0;
}

const CharacterCardLevelTemplate* GetNextCardLevel(const CharacterCardLevelsTemplate* table,
                                                   int level) {
    return level < GetMaxCardLevel(table) ? GetCardLevel(table, level + 1) : nullptr;
}

// Gives -1 at the top level, which must not be taken for a number of cards.
int GetCardsRequiredToNextLevel(const CharacterCardLevelsTemplate* table, int level) {
    const CharacterCardLevelTemplate* next = GetNextCardLevel(table, level);
    return next ? next->cardsRequired : -1;
}

std::vector<const GemTemplate*> FindUnlockedGemListForHero(const HeroLevelsTemplate* table,
                                                           int level) {
    std::vector<const GemTemplate*> gems;
    if (!table) return gems;
    // Goes downwards, so the gem unlocked last comes first. A level above the table is brought
    // down to its top, and one below 1 gives an empty list.
    for (level = std::min(level, static_cast<int>(table->levels.size())); level > 0; --level) {
        const HeroLevelTemplate* row = GetHeroLevel(table, level);
        const GemTemplate* gem = row ? row->perkUnlocked() : nullptr;
        if (gem) gems.push_back(gem);
    }
    return gems;
}

int GearMinLevelUnlockedUltimate(const GearTemplate& gear) {
    return FirstLevel(gear, [](const GearLevelTemplate& row) { return row.enableUltimate; });
}

bool GearLevelUnlockedUltimate(const GearTemplate& gear, int level) {
    return level >= GearMinLevelUnlockedUltimate(gear);
}

// Takes the highest number of slots in any row up to the level, so a later row with fewer slots
// takes none away. The row of level 1 is not counted.
int GearLevelUnlockedGemSlots(const GearTemplate& gear, int level) {
    const GearLevelsTemplate* table = gear.leveling();
    int slots = 0;
    if (!table) return slots;
    for (level = std::min(level, static_cast<int>(table->levels.size())); level > 1; --level) {
        if (const auto* row = GetGearLevel(table, level)) slots = std::max(slots, row->gemSlots);
    }
    return slots;
}

int GearMinLevelUnlockedGemSlots(const GearTemplate& gear, int targetSlots) {
    // Also gives the top level when no row offers that many slots, so the result alone does not
    // prove that they exist.
    return FirstLevel(gear,
                      [=](const GearLevelTemplate& row) { return row.gemSlots >= targetSlots; });
}

int GearLevelMaxGemSlots(const GearTemplate& gear) {
    const GearLevelsTemplate* table = gear.leveling();
    return table ? GearLevelUnlockedGemSlots(gear, static_cast<int>(table->levels.size())) : 0;
}

void UpdateLevelBasedOnXP(int& level, int& xp, const XpRequired& getXpRequired) {
    // The level may be anything when it comes from a damaged save.
    level = std::clamp(level, 1, std::numeric_limits<int>::max() - 1);
    // Pays a debt by giving levels back. At level 3 with -10 xp, where level 3 had cost 50, the
    // result is level 2 with 40 xp.
    while (xp < 0) {
        const int required = getXpRequired(level);
        --level;
        // Nobody falls below level 1: what is still owed there is forgiven.
        if (level <= 0 || required < 0) {
            level = std::max(level, 1);
            xp = 0;
            return;
        }
        xp += required;
    }
    // With costs of 50 for level 2 and 100 for level 3, 120 xp at level 1 become level 2 with 70
    // xp.
    for (;; ++level) {
        const int required = getXpRequired(level + 1);
        // At the top level there is nothing to save for, so the surplus is dropped.
        if (required < 0) {
            xp = 0;
            return;
        }
        if (xp < required) return;
        xp -= required;
    }
}

void UpdateLevelBasedOnXP(const HeroLevelsTemplate* table, int& level, int& xp) {
    UpdateLevelBasedOnXP(level, xp, HeroXp(table));
}

// Cards play the part of xp here: those spent on a level are taken off, and the rest stay in
// cards.
void UpdateLevelBasedOnCard(const CharacterCardLevelsTemplate* table, int& level, int& cards) {
    UpdateLevelBasedOnXP(level, cards, [=](int next) {
        const CharacterCardLevelTemplate* row = GetCardLevel(table, next);
        return row ? row->cardsRequired : -1;
    });
}

void UpdatePlayerLevelBasedOnXP(int& level, int& xp, const GameConfigCache& cache) {
    UpdateLevelBasedOnXP(level, xp,
                         [&](int next) { return XpOf(cache.GetPlayerLevelTemplate(next)); });
}

void UpdateTrophyDivisionBasedOnXP(int& level, int& trophies, const GameConfigCache& cache) {
    UpdateLevelBasedOnXP(level, trophies,
                         [&](int next) { return cache.GetTrophiesRequiredForDivisionLevel(next); });
}

// Tells how much of the gain fits under the caps, and leaves adding it to the caller. At level 1
// with 20 xp, costs of 50 and 100, levelCap 2 and xpCap 60, a gain of 500 is cut to 30 + 60 = 90.
int GetCappedXpGain(int level, int xp, int totalXpToAdd, int levelCap, int xpCap,
                    const XpRequired& getXpRequired) {
    if (totalXpToAdd < 0) {
        throw ArgumentError("GetCappedXpGain xpToAdd to add need to be positive number.");
    }
    int gained = 0;
    for (level = std::max(level, 1); level <= levelCap && gained < totalXpToAdd; ++level) {
        int room = getXpRequired(level + 1);
        if (room < 0) break;
        // The capped level may still be filled, but only up to xpCap and never beyond its own
        // cost.
        if (level == levelCap) room = std::min(room, xpCap);
        // Subtracts in 64 bits, because a very negative xp would overflow an int.
        const int64_t gain = std::clamp<int64_t>(int64_t{room} - xp, 0, totalXpToAdd - gained);
        if (gain < 1) break;
        gained += static_cast<int>(gain);
        // Only the first level starts partly filled; each later one starts from zero.
        xp = 0;
    }
    return gained;
}

int GetCappedXpGain(const HeroLevelsTemplate* table, int level, int xp, int totalXpToAdd,
                    int levelCap, int xpCap) {
    return GetCappedXpGain(level, xp, totalXpToAdd, levelCap, xpCap, HeroXp(table));
}

}  // namespace grindle
