#include "gameui/bars/level_bars.h"

#include "app/config/game_config_handle.h"
#include "config/gameplay/entities.h"
#include "config/meta/arenas.h"
#include "config/rules/levels.h"
#include "config/transfer/profile.h"
#include "config/transfer/profile_inventory.h"
#include "engine/container/container.h"
#include "foundation/core/errors.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

template <class Level>
int RequiredFor(const Level* level) {
    return level ? level->xpRequired : -1;
}
template <class Level>
int TotalFor(const Level* level) {
    return level ? level->cache_RawXpRequired : -1;
}

const HeroLevelTemplate* LevelOf(const CharacterEntityTemplate* hero, int level) {
    if (!hero) {
        throw Error(
            "HeroLevelBar requires Hero field to be assigned before calling Set() or "
            "SetAnimated()");
    }
    return GetHeroLevel(hero->leveling(), level);
}

const GearLevelTemplate* LevelOf(const GearTemplate* gear, int level) {
    if (!gear) {
        throw Error(
            "GearLevelBar requires Gear field to be assigned before calling Set() or "
            "SetAnimated()");
    }
    return GetGearLevel(gear->leveling(), level);
}

}  // namespace

void GameLevelBar::Inject(Container& scope) {
    scope.Get(gameConfig_);
}

int PlayerLevelBar::GetXpRequiredForLevel(int level) const {
    return RequiredFor(gameConfig_->Cache().GetPlayerLevelTemplate(level));
}
int PlayerLevelBar::GetTotalXpRequiredForLevel(int level) const {
    return TotalFor(gameConfig_->Cache().GetPlayerLevelTemplate(level));
}

int HeroLevelBar::GetXpRequiredForLevel(int level) const {
    return RequiredFor(LevelOf(Hero, level));
}
int HeroLevelBar::GetTotalXpRequiredForLevel(int level) const {
    return TotalFor(LevelOf(Hero, level));
}

void HeroLevelBar::Set(LevelAndXp current, LevelAndXp cap) {
    current_ = current;
    cap_ = cap;
    AbstractLevelBar::Set(current, 0);
    AbstractLevelBar::Set(cap, 1);
}

// The bar begins anew: what it was telling about the hero's cap may have been left half-way.
void HeroLevelBar::Set(const PlayerHeroTO& heroTo) {
    SetMainBarIndex(0, false);
    SetActiveIfExists(capRisesTxt, false);
    Set({heroTo.heroLevel, heroTo.heroXP}, {heroTo.heroLevelCap, heroTo.heroXPCap});
}

void HeroLevelBar::Set(int level, int xp, int barIndex) {
    UpdateReachedCap(level, xp, barIndex);
    AbstractLevelBar::Set(level, xp, barIndex);
}

void HeroLevelBar::SetAnimated(int level, int xp, int barIndex, float seconds) {
    UpdateReachedCap(level, xp, barIndex);
    AbstractLevelBar::SetAnimated(level, xp, barIndex, seconds);
}

void HeroLevelBar::UpdateReachedCap(int level, int xp, int barIndex) {
    if (barIndex == 0) current_ = {level, xp};
    if (barIndex == 1) cap_ = {level, xp};
    const bool isThere =
        current_.Level > cap_.Level || (current_.Level == cap_.Level && current_.Xp >= cap_.Xp);
    // The mark is not for a hero at the top, who has nothing more to learn.
    const bool goesOn = LevelOf(Hero, cap_.Level + 1) != nullptr;
    SetActiveIfExists(reachedCapGO, isThere && goesOn);
}

void HeroLevelBar::SetXpTexts(int xp, int xpRequired) {
    if (MainBarIndex() == 0) AbstractLevelBar::SetXpTexts(xp, xpRequired);
}

int GearLevelBar::GetXpRequiredForLevel(int level) const {
    return RequiredFor(LevelOf(Gear, level));
}
int GearLevelBar::GetTotalXpRequiredForLevel(int level) const {
    return TotalFor(LevelOf(Gear, level));
}

int DivisionLevelBar::GetXpRequiredForLevel(int level) const {
    return gameConfig_->Cache().GetTrophiesRequiredForDivisionLevel(level);
}
int DivisionLevelBar::GetTotalXpRequiredForLevel(int level) const {
    const TrophyDivision* division = gameConfig_->Cache().GetTrophyDivisionByLevel(level);
    return division ? division->minTrophies : -1;
}

void DivisionLevelBar::SetLevelTexts(int level, bool) {
    const TrophyDivision* division = gameConfig_->Cache().GetTrophyDivisionByLevel(level);
    const TrophyDivision* next = gameConfig_->Cache().GetTrophyDivisionByLevel(level + 1);
    if (!division) return;
    if (currentLvlShortTxt) currentLvlShortTxt->SetText(division->name);
    if (currentLvlTxt) currentLvlTxt->SetText(division->name);
    if (nextLvlTxt) nextLvlTxt->SetText(next ? next->name : "");
}

}  // namespace grindle
