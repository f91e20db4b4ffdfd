#pragma once

#include <atomic>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "config/gameplay/entities.h"
#include "config/gameplay/enums.h"
#include "config/gameplay/modifiers.h"
#include "config/meta/cards.h"
#include "config/root/game_config.h"
#include "config/transfer/match.h"
#include "foundation/math/fixed_number.h"

namespace grindle {

// Each level of the configuration gets what it takes to reach it from nothing. For a configuration
// that is not registered yet, as it does not change afterwards.
void FillTotals(GameConfig& config);

// What is asked of a configuration again and again: sorted tables, emotes by occasion, who unlocks
// where. Worked out once, when the configuration is loaded; it does not change afterwards, so
// matches on several threads may share it. It lives as long as its configuration.
class GameConfigCache {
  public:
    template <class T>
    using Records = std::vector<const T*>;

    // The configuration must be registered in its root already.
    explicit GameConfigCache(const GameConfig& config);

    const GameConfig& Config;

    const Records<EntityTemplate> EntitiesSorted;  // as menus list them
    const Records<CharacterEntityTemplate> CharacterEntitiesSorted;
    const Records<ArenaTemplate> SortedArenas;
    const Records<ArenaSeasonTemplate> SortedArenaSeasons;   // earliest first
    const Records<TrophyDivision> SortedTrophyDivisions;     // lowest first
    const Records<CharacterCardTemplate> AllCharacterCards;  // those that have a hero
    const Records<CharacterCardRarityTemplate> SortedRarityCardsDescending;  // rarest first

    const Records<EmoteTemplate> KilledEmotes;
    const Records<EmoteTemplate> DeathEmotes;
    const Records<EmoteTemplate> IdleEmotes;
    const Records<EmoteTemplate> WinningEmotes;
    const Records<EmoteTemplate> LosingEmotes;
    const Records<EmoteTemplate> WonGameEmotes;
    const Records<EmoteTemplate> LostGameEmotes;

    // Whether an entity is a hero that may be played, by developers or by everybody.
    static bool IsCharacterVisible(const EntityTemplate* entity, bool isDevMode);
    // The prizes of a set, in the order of their table.
    const Records<GachaPrizeTemplate>& GachaPrizesOf(std::string_view setId) const;

    // All weapon slots in ascending order, in which matches create the weapons of heroes.
    static std::span<const WeaponTypeAssignment> AllWeaponAssignments();

    // The player's levels, n at n - 1. The first call throws when those of the table have a gap.
    const Records<PlayerLevelTemplate>& PlayerLevels() const;
    // The row of a player's level: null above the last level, the first row below the first.
    const PlayerLevelTemplate* GetPlayerLevelTemplate(int level) const;

    // The divisions count from 1, like levels.
    const TrophyDivision* GetTrophyDivisionByLevel(int level) const;
    // The last division that these trophies reach, the first for too few, null if there are none.
    const TrophyDivision* GetTrophyDivisionByTrophies(int trophies) const;
    // The trophies from the division below to this one; -1 when there is no such level.
    int GetTrophiesRequiredForDivisionLevel(int level) const;
    // The first division of the tier that a division belongs to.
    const TrophyDivision* GetTrophyDivisionTierOf(const TrophyDivision* division) const;
    // The lowest division that gives a card of the hero; null if none does.
    const TrophyDivision* GetTrophyDivisionHeroUnlocked(const EntityTemplate* hero) const;

    // The currency with the label that code knows it by.
    const CurrencyTemplate* GetCurrency(std::string_view idLabel) const;
    // The strongest bot that these trophies call for, else the weakest; null if there are no bots.
    const AiTemplate* GetAiTemplateForTrophies(int trophies) const;

    const Records<GearTemplate>& GearsForHero(const EntityTemplate& hero) const;
    Records<GearTemplate> GearsForHeroAndSlot(const EntityTemplate& hero, GearSlot slot) const;
    // A gear value's level counts from 0, here alone. Null for an unknown value or level.
    const ValueModifier* GetGearStat(uint32_t statId, int level) const;

    // The number that tells players how strong a card is; 0 when its level has no such modifier.
    FixedNumber GetPowerModOfCardLevel(const CharacterCardLevelTemplate& level,
                                       int baseValue = 0) const;
    // Compares two cards: below 0 when the first one is weaker, above 0 when it is stronger by at
    // least 1. To sort the strongest first, ask whether Compare(b, a) < 0.
    int Compare(const CharacterCardTO& card1, const CharacterCardTO& andCard2) const;
    int Compare(const CharacterCardTemplate* card1, int level1,
                const CharacterCardTemplate* andCard2, int andLevel2) const;

  private:
    Records<PlayerLevelTemplate> playerLevels_;
    std::string playerLevelsGap_;  // what is wrong with the table; empty if all is well
    mutable std::atomic<bool> gapReported_{false};
    Records<AiTemplate> aiTemplates_;  // weakest first
    std::unordered_map<std::string_view, const CurrencyTemplate*> currencies_;
    std::unordered_map<std::string_view, Records<GachaPrizeTemplate>> gachaPrizesById_;
    std::unordered_map<uint32_t, Records<GearTemplate>> gearsByHero_;
    std::unordered_map<uint32_t, const TrophyDivision*> divisionByHero_;
};

}  // namespace grindle
