/*
 * Builds sorted lists and lookup maps over the tables of one configuration, then answers questions
 * from them. FillTotals writes into the configuration and so has to run before it is shared, while
 * the cache only reads it. The constructor does the sorting and grouping, and the lookups
 * afterwards use binary search, positions or maps. Everything stored points into the
 * configuration's own records, so these must neither move nor go away while the cache is in use.
 * The one thing that changes later is the atomic flag that tells whether a gap in the player
 * levels was reported.
 */
#include "config/root/game_config_cache.h"

#include <algorithm>
#include <array>
#include <functional>
#include <tuple>

#include "config/gameplay/bots.h"
#include "config/gameplay/emotes.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/meta/arenas.h"
#include "config/meta/cards.h"
#include "config/meta/gacha.h"
#include "config/modifiers/value_modifiers.h"
#include "config/rules/levels.h"
#include "config/rules/sorting.h"
#include "config/transfer/match.h"
#include "foundation/utils/lists.h"

namespace grindle {
namespace {

template <class T>
using Records = GameConfigCache::Records<T>;

template <class T, class Wanted>
Records<T> Filtered(const List<Box<T>>& table, Wanted wanted) {
    Records<T> records;
    for (const Box<T>& record : table) {
        // The condition may be a lambda or a pointer to a member, as std::invoke takes both. A
        // member that gives a pointer keeps the records where it is not null.
        if (record && std::invoke(wanted, *record)) records.push_back(record.Get());
    }
    return records;
}

// Records with equal keys keep the order of the table.
template <class T, class Key, class Order = std::less<>>
Records<T> Sorted(Records<T> records, Key key, Order order = {}) {
    std::ranges::stable_sort(records, order, key);
    return records;
}
template <class T>
Records<T> All(const List<Box<T>>& table) {
    return Filtered(table, [](const T&) { return true; });
}
template <class T, class Key, class Order = std::less<>>
Records<T> Sorted(const List<Box<T>>& table, Key key, Order order = {}) {
    return Sorted(All(table), key, order);
}
template <class T>
Records<T> InMenuOrder(const List<Box<T>>& table) {
    Records<T> records = All(table);
    // Unlike Sorted this is not stable, so records that compare as equal may come out in any
    // order.
    std::ranges::sort(records, [](const T* a, const T* b) { return Sort(*a, *b) < 0; });
    return records;
}

Records<CharacterEntityTemplate> SortedCharacters(const GameConfig& config) {
    Records<CharacterEntityTemplate> characters;
    for (const auto& entity : config.entities) {
        if (const auto* character = As<CharacterEntityTemplate>(entity.Get())) {
            characters.push_back(character);
        }
    }
    return Sorted(std::move(characters), [](const CharacterEntityTemplate* character) {
        // The name decides between heroes with the same sort order.
        return std::tie(character->uiSortOrder, character->name);
    });
}

Records<EmoteTemplate> Emotes(const GameConfig& config, bool EmoteTemplate::*shown,
                              bool EmoteTemplate::*related) {
    // Both flags must be set: one for the place where the emote is shown, one for the occasion.
    return Filtered(config.emotes,
                    [=](const EmoteTemplate& emote) { return emote.*shown && emote.*related; });
}

// Pointers to the records that are there. Where the list can only be read, so can they.
template <class Boxes>
auto Pointers(Boxes& list) {
    std::vector<decltype(list.front().Get())> records;
    for (auto& record : list) {
        if (record) records.push_back(record.Get());
    }
    return records;
}
template <class Config>
auto SortedLevels(Config& config) {
    auto levels = Pointers(config.playerLevels);
    // The id settles the order of rows with the same level, as this sort is not stable.
    std::ranges::sort(levels, {}, [](const PlayerLevelTemplate* level) {
        return std::tie(level->level, level->id);
    });
    return levels;
}

template <class Level>
void FillTotalsOf(const std::vector<Level*>& levels) {
    uint32_t total = 0;  // unsigned, because stored data may hold any numbers
    for (Level* level : levels) {
        total += static_cast<uint32_t>(level->xpRequired);
        // Each row gets the sum up to and including its own: requirements of 0, 100 and 250 give
        // 0, 100 and 350.
        level->cache_RawXpRequired = static_cast<int32_t>(total);
    }
}

std::string FindGap(const Records<PlayerLevelTemplate>& levels) {
    for (size_t i = 0; i < levels.size(); ++i) {
        // The sorted levels have to run 1, 2, 3 and so on. For 1, 2, 4 the third row is expected
        // to be 3 and is reported as 4; a duplicate, as in 1, 1, 2, fails at the second row. The
        // first mismatch ends the search.
        const int expected = static_cast<int>(i) + 1;
        if (levels[i]->level != expected) {
            return levels[i]->id + " expecting level  " + std::to_string(expected) + " but " +
                   std::to_string(levels[i]->level);
        }
    }
    return {};
}

}  // namespace

// Hero and gear levels are summed in the order of their tables, the player's levels after sorting.
// The lists hold pointers to the records themselves, so the totals land in the configuration.
void FillTotals(GameConfig& config) {
    for (auto* table : Pointers(config.heroLeveling)) FillTotalsOf(Pointers(table->levels));
    for (auto* table : Pointers(config.gearLeveling)) FillTotalsOf(Pointers(table->levels));
    FillTotalsOf(SortedLevels(config));
}

GameConfigCache::GameConfigCache(const GameConfig& config)
    : Config(config),
      EntitiesSorted(InMenuOrder(config.entities)),
      CharacterEntitiesSorted(SortedCharacters(config)),
      SortedArenas(Sorted(config.arenas, &ArenaTemplate::ordering)),
      SortedArenaSeasons(Sorted(config.arenaSeasons, &ArenaSeasonTemplate::startTimeMsecs)),
      SortedTrophyDivisions(Sorted(config.trophyDivisions, &TrophyDivision::minTrophies)),
      AllCharacterCards(Sorted(Filtered(config.characterCards, &CharacterCardTemplate::entity),
                               &CharacterCardTemplate::ordering)),
      SortedRarityCardsDescending(Sorted(config.characterCardRarities,
                                         &CharacterCardRarityTemplate::order, std::greater<>())),
      KilledEmotes(Emotes(config, &EmoteTemplate::showInHud, &EmoteTemplate::killRelated)),
      DeathEmotes(Emotes(config, &EmoteTemplate::showInHud, &EmoteTemplate::deathRelated)),
      IdleEmotes(Emotes(config, &EmoteTemplate::showInHud, &EmoteTemplate::idleRelated)),
      WinningEmotes(Emotes(config, &EmoteTemplate::showInHud, &EmoteTemplate::winningRelated)),
      LosingEmotes(Emotes(config, &EmoteTemplate::showInHud, &EmoteTemplate::losingRelated)),
      WonGameEmotes(
          Emotes(config, &EmoteTemplate::showInEndScreen, &EmoteTemplate::winningRelated)),
      LostGameEmotes(
          Emotes(config, &EmoteTemplate::showInEndScreen, &EmoteTemplate::losingRelated)),
      aiTemplates_(Sorted(
          Filtered(config.aIs, [](const AiTemplate& ai) { return ai.minTrophiesFilter >= 0; }),
          &AiTemplate::minTrophiesFilter)) {
    // A gap is noted here and not thrown, so that the rest of the cache can still be built.
    // PlayerLevels reports it on demand.
    const auto levels = SortedLevels(config);
    playerLevels_.assign(levels.begin(), levels.end());
    playerLevelsGap_ = FindGap(playerLevels_);

    for (const CurrencyTemplate* currency : Pointers(config.currencies)) {
        // The key is a view of the label's text, which therefore must stay as it is. Of two
        // currencies with the same label the later one wins.
        currencies_[currency->idLabel] = currency;
    }
    for (const GachaPrizeTemplate* prize : Pointers(config.gachaPrizes)) {
        gachaPrizesById_[prize->gachaSetId].push_back(prize);
    }
    for (const GearTemplate* gear : Pointers(config.gears)) {
        for (const EntityTemplate* owner : gear->owners()) {
            // A gear with several owners is listed under each of them, in table order.
            if (owner) gearsByHero_[owner->id].push_back(gear);
        }
    }
    for (const CharacterCardTemplate* card : Pointers(config.characterCards)) {
        const auto* hero = As<CharacterEntityTemplate>(card->entity());
        const TrophyDivision* division = card->minDivision();
        if (!hero || !division) continue;
        // A new entry starts as null, so the hero's first division is taken as it is and later
        // ones must be lower. Divisions at 500, 200 and 300 trophies leave the one at 200.
        const TrophyDivision*& lowest = divisionByHero_[hero->id];
        if (!lowest || division->minTrophies < lowest->minTrophies) lowest = division;
    }
}

bool GameConfigCache::IsCharacterVisible(const EntityTemplate* entity, bool isDevMode) {
    constexpr uint32_t kForEverybody = 1;
    constexpr uint32_t kForDevelopers = 2;
    const auto* character = As<CharacterEntityTemplate>(entity);
    // A hero without default gears stays hidden even from developers.
    if (!character || character->defaultGears_id.empty()) return false;
    return Contains(character->tags_id, kForEverybody) ||
           (isDevMode && Contains(character->tags_id, kForDevelopers));
}

const Records<GachaPrizeTemplate>& GameConfigCache::GachaPrizesOf(std::string_view setId) const {
    // Static, because the caller gets a reference that has to outlive the call.
    static const Records<GachaPrizeTemplate> kNone;
    const auto found = gachaPrizesById_.find(setId);
    return found == gachaPrizesById_.end() ? kNone : found->second;
}

std::span<const WeaponTypeAssignment> GameConfigCache::AllWeaponAssignments() {
    using enum WeaponTypeAssignment;
    static constexpr std::array kAll{None,     Primary,   Secondary,     Tertiary,  Quaternary,
                                     Ultimate, Ultimate2, StartUltimate, Ultimate3, AutoAttack};
    return kAll;
}

const Records<PlayerLevelTemplate>& GameConfigCache::PlayerLevels() const {
    // The exchange lets one caller throw, even when several threads ask at once. Later calls get
    // the list with its gap, where a level may not stand at its usual place.
    if (!playerLevelsGap_.empty() && !gapReported_.exchange(true)) throw Error(playerLevelsGap_);
    return playerLevels_;
}

const PlayerLevelTemplate* GameConfigCache::GetPlayerLevelTemplate(int level) const {
    const auto& levels = PlayerLevels();
    // Level 0 and negative levels become 1 before the subtraction, so the index cannot wrap
    // around.
    const size_t index = static_cast<size_t>(std::max(level, 1)) - 1;
    return index < levels.size() ? levels[index] : nullptr;
}

const TrophyDivision* GameConfigCache::GetTrophyDivisionByLevel(int level) const {
    const size_t index = static_cast<size_t>(level) - 1;
    // Level 0 would wrap around to a huge index, so the level itself is checked as well.
    return level > 0 && index < SortedTrophyDivisions.size() ? SortedTrophyDivisions[index]
                                                             : nullptr;
}

const TrophyDivision* GameConfigCache::GetTrophyDivisionByTrophies(int trophies) const {
    if (SortedTrophyDivisions.empty()) return nullptr;
    // Finds the first division that is still out of reach; the one before it is the answer. With
    // minimums of 0, 100 and 300, 150 trophies stop at 300 and give the division at 100, and
    // exactly 300 gives the last one. If even the first is out of reach, it is returned all the
    // same.
    const auto above =
        std::ranges::upper_bound(SortedTrophyDivisions, trophies, {}, &TrophyDivision::minTrophies);
    return above == SortedTrophyDivisions.begin() ? *above : *(above - 1);
}

int GameConfigCache::GetTrophiesRequiredForDivisionLevel(int level) const {
    const TrophyDivision* division = GetTrophyDivisionByLevel(level);
    if (!division) return -1;
    const TrophyDivision* below = GetTrophyDivisionByLevel(level - 1);
    // The lowest division has none below and counts from 0. With minimums of 0, 100 and 300, level
    // 3 takes 200.
    return division->minTrophies - (below ? below->minTrophies : 0);
}

const TrophyDivision* GameConfigCache::GetTrophyDivisionTierOf(
    const TrophyDivision* division) const {
    if (!division || division->isDivisionTier) return division;
    // Looks for the record's address, so a division of another configuration throws, even with the
    // same values.
    auto place = std::ranges::find(SortedTrophyDivisions, division);
    if (place == SortedTrophyDivisions.end()) throw Error("Division not in list?!?");
    while (place != SortedTrophyDivisions.begin()) {
        // Steps down before it looks, as the division itself is known not to be a tier. Reaching
        // the start without a tier is an error in the table.
        if ((*--place)->isDivisionTier) return *place;
    }
    throw Error("Last item in divisions list is not a tier!?");
}

const TrophyDivision* GameConfigCache::GetTrophyDivisionHeroUnlocked(
    const EntityTemplate* hero) const {
    const auto found = hero ? divisionByHero_.find(hero->id) : divisionByHero_.end();
    return found == divisionByHero_.end() ? nullptr : found->second;
}

const CurrencyTemplate* GameConfigCache::GetCurrency(std::string_view idLabel) const {
    const auto found = currencies_.find(idLabel);
    return found == currencies_.end() ? nullptr : found->second;
}

const AiTemplate* GameConfigCache::GetAiTemplateForTrophies(int trophies) const {
    if (aiTemplates_.empty()) return nullptr;
    // The same search as for divisions: with filters of 0 and 200, 150 trophies get the bot at 0.
    // Templates with a negative filter were left out by the constructor and cannot be chosen here.
    const auto above =
        std::ranges::upper_bound(aiTemplates_, trophies, {}, &AiTemplate::minTrophiesFilter);
    return above == aiTemplates_.begin() ? *above : *(above - 1);
}

const Records<GearTemplate>& GameConfigCache::GearsForHero(const EntityTemplate& hero) const {
    static const Records<GearTemplate> kNone;
    const auto found = gearsByHero_.find(hero.id);
    return found == gearsByHero_.end() ? kNone : found->second;
}

Records<GearTemplate> GameConfigCache::GearsForHeroAndSlot(const EntityTemplate& hero,
                                                           GearSlot slot) const {
    // A copy, as the erasing below must not touch the list that all callers share.
    Records<GearTemplate> gears = GearsForHero(hero);
    std::erase_if(gears, [=](const GearTemplate* gear) { return gear->slot != slot; });
    return gears;
}

const ValueModifier* GameConfigCache::GetGearStat(uint32_t statId, int level) const {
    const GearUpgradeStatTemplate* stat = Config.GetGearUpgradeStatById(statId);
    // LevelOf is asked for one more, which turns level 0 here into level 1 there.
    const auto* row = stat ? LevelOf(stat->levels, level + 1) : nullptr;
    return row ? row->modifier.Get() : nullptr;
}

FixedNumber GameConfigCache::GetPowerModOfCardLevel(const CharacterCardLevelTemplate& level,
                                                    int baseValue) const {
    const GameplaySettings* settings = Config.GameplaySettings.Get();
    const ValueModifierTag* power = settings ? settings->powerLevelModTag() : nullptr;
    if (!power) return FixedNumber::Zero;
    // A base of 0 stands for the display base of the settings.
    if (baseValue == 0) baseValue = settings->powerLevelDisplayBase;
    for (const auto& modifier : level.passiveModifiers) {
        // The tag must be the very record that the settings name; modifiers of other tags are
        // passed over. The first match gives the result alone, without joining further ones.
        if (modifier && modifier->tag() == power) {
            return ValueModifiers::CalcSingleModValue(FixedNumber::FromWhole(baseValue), *modifier);
        }
    }
    return FixedNumber::Zero;
}

int GameConfigCache::Compare(const CharacterCardTO& card1, const CharacterCardTO& andCard2) const {
    return Compare(card1.template_(), card1.level, andCard2.template_(), andCard2.level);
}

int GameConfigCache::Compare(const CharacterCardTemplate* card1, int level1,
                             const CharacterCardTemplate* andCard2, int andLevel2) const {
    const auto* row1 = card1 ? GetCardLevel(card1->leveling(), level1) : nullptr;
    const auto* row2 = andCard2 ? GetCardLevel(andCard2->leveling(), andLevel2) : nullptr;
    // A card without a row for its level is the weaker one: a missing first row gives -1, a
    // missing second row 1, and two missing rows 0.
    if (!row1 || !row2) return (row1 != nullptr) - (row2 != nullptr);
    // Both powers start from the same display base, so the difference is on the scale that players
    // see. Without a power tag in the settings both are zero and the cards count as equal.
    return (GetPowerModOfCardLevel(*row1) - GetPowerModOfCardLevel(*row2)).IntValue();
}

}  // namespace grindle
