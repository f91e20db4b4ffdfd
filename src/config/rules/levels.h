#pragma once

#include <functional>
#include <vector>

#include "config/gameplay/gear.h"
#include "config/meta/cards.h"
#include "config/meta/gear_levels.h"
#include "config/meta/levelling.h"

namespace grindle {

class GameConfigCache;

// Levels count from 1: level n is row n - 1 of its table. A table that is not there has no levels.

template <class Level>
const Level* LevelOf(const List<Box<Level>>& levels, int level) {
    const size_t index = static_cast<size_t>(level) - 1;
    return level > 0 && index < levels.size() ? levels[index].Get() : nullptr;
}

const HeroLevelTemplate* GetHeroLevel(const HeroLevelsTemplate* table, int level);
const GearLevelTemplate* GetGearLevel(const GearLevelsTemplate* table, int level);
const CharacterCardLevelTemplate* GetCardLevel(const CharacterCardLevelsTemplate* table, int level);
int GetMaxCardLevel(const CharacterCardLevelsTemplate* table);
const CharacterCardLevelTemplate* GetNextCardLevel(const CharacterCardLevelsTemplate* table,
                                                   int level);
// Copies of a card that the next level takes; -1 at the top.
int GetCardsRequiredToNextLevel(const CharacterCardLevelsTemplate* table, int level);

// The perks that a hero has unlocked, those of the highest level first.
std::vector<const GemTemplate*> FindUnlockedGemListForHero(const HeroLevelsTemplate* table,
                                                           int level);

// What gear has unlocked. The top level always has the ultimate, whatever its row says, and the
// first level never has gems.
int GearMinLevelUnlockedUltimate(const GearTemplate& gear);
bool GearLevelUnlockedUltimate(const GearTemplate& gear, int level);
int GearLevelUnlockedGemSlots(const GearTemplate& gear, int level);
int GearMinLevelUnlockedGemSlots(const GearTemplate& gear, int targetSlots);
int GearLevelMaxGemSlots(const GearTemplate& gear);

// The experience that a level takes from the one below; negative when there is no such level.
using XpRequired = std::function<int(int level)>;

// Moves a level and the experience within it up or down until they fit. Experience that is left at
// the top level is lost.
void UpdateLevelBasedOnXP(int& level, int& xp, const XpRequired& getXpRequired);
void UpdateLevelBasedOnXP(const HeroLevelsTemplate* table, int& level, int& xp);
void UpdateLevelBasedOnCard(const CharacterCardLevelsTemplate* table, int& level, int& cards);
void UpdatePlayerLevelBasedOnXP(int& level, int& xp, const GameConfigCache& cache);
void UpdateTrophyDivisionBasedOnXP(int& level, int& trophies, const GameConfigCache& cache);

// How much of the experience fits below the caps: all levels up to the cap, and the given part of
// the one after it. Throws for a negative gain.
int GetCappedXpGain(int level, int xp, int totalXpToAdd, int levelCap, int xpCap,
                    const XpRequired& getXpRequired);
int GetCappedXpGain(const HeroLevelsTemplate* table, int level, int xp, int totalXpToAdd,
                    int levelCap, int xpCap);

}  // namespace grindle
