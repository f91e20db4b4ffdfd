/*
 * Collects complaints about hero data as texts and changes nothing. One walk over the records
 * judges each visible hero by himself, together with his first gear, and gathers these heroes in a
 * list. That list is then compared for texts that two of them share, and after it come the cards
 * and the tutorial steps. Faults are appended to one vector in that order, so a single run reports
 * everything it finds instead of stopping at the first fault.
 */
#include "config/rules/hero_faults.h"

#include <algorithm>
#include <map>
#include <set>
#include <utility>

#include "config/gameplay/abilities.h"
#include "config/gameplay/controls.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/gear.h"
#include "config/meta/cards.h"
#include "config/meta/gacha.h"
#include "config/meta/requirements.h"
#include "config/meta/rewards.h"
#include "config/meta/tutorials.h"
#include "config/root/game_config_cache.h"
#include "config/root/settings.h"
#include "config/rules/requirements.h"
#include "foundation/utils/lists.h"
#include "protostore/records/record_walk.h"

namespace grindle {
namespace {

// Gives a set, so two starting cards of one hero count once. The tutorial check uses its size as
// the number of heroes that a newcomer owns. Without a metaConfig it is empty.
std::set<const EntityTemplate*> FindFirstHeroes(const GameConfig& config) {
    std::set<const EntityTemplate*> heroes;
    if (!config.metaConfig) return heroes;
    for (const auto* card : config.metaConfig->startingCards()) {
        if (card) heroes.insert(card->entity());
    }
    return heroes;
}

// Heroes of whom players begin with a card, are promised one, or can draw one.
std::set<const EntityTemplate*> FindHeroesToWin(const GameConfig& config) {
    // Starting heroes are included from the outset, as they need no reward or box.
    std::set<const EntityTemplate*> heroes = FindFirstHeroes(config);
    const auto add = [&](const CharacterCardTemplate* card) {
        if (card) heroes.insert(card->entity());
    };
    // Rewards are found by walking every record and testing its type, so it does not matter which
    // record a reward sits in.
    ForEachRecord(config, [&](const std::string&, const ProtoItem& record) {
        if (const auto* reward = As<CharacterCardReward>(&record)) add(reward->card());
        const auto* box = As<GachaBoxTemplate>(&record);
        // A box counts only if it deals at least one card and is not limited to characters already
        // owned, since such a box cannot bring a new hero.
        if (!box || box->cardsCount <= 0 || box->onlyExistingCharacters) return;
        // One suitable box is enough to make the hero of every card winnable; a card's division is
        // not looked at here.
        for (const auto& card : config.characterCards) add(card.Get());
    });
    return heroes;
}

// A tutorial step that everybody has behind him from the start would point out nothing.
bool IsMetByNewcomers(const TutorialStep& step, int heroes) {
    // A step without a requirement is left alone, as it does not depend on heroes at all.
    const auto* requirement = step.requirement.Get();
    if (!requirement) return false;
    // Only hero counts are examined, and one that is met suffices. With 2 starting heroes, a step
    // that asks for at least 2 is met at once, while one that asks for at least 3 is not.
    return std::ranges::any_of(requirement->requirements, [&](const auto& item) {
        const auto* count = As<RequireHeroCount>(item.Get());
        return count && Compare(count->numOwnedHeroesComparer, heroes, count->numOwnedHeroes);
    });
}

// Heroes are compared by address, so the pointer must come from this same configuration. It must
// not be null either, because null would match a card that names no hero.
bool HasCard(const GameConfig& config, const EntityTemplate* hero) {
    return std::ranges::any_of(config.characterCards,
                               [&](const auto& card) { return card->entity() == hero; });
}

// An absent box, zero and a negative number all count as not set.
bool IsSet(const Box<ModifiableValue>& value) {
    return value && value->value3dp > 0;
}

bool IsPlayedByBots(const GameConfig& config, const EntityTemplate* hero) {
    return config.GameplaySettings &&
           std::ranges::count(config.GameplaySettings->aiEntityTemplates(), hero) > 0;
}

// What players tell heroes by. A copied hero often still has that of the first one.
void CheckIsNobodyElses(const std::vector<const CharacterEntityTemplate*>& heroes,
                        std::vector<std::string>& faults) {
    using Hero = CharacterEntityTemplate;
    // Pairs each field's name in the data with a pointer to its member, so one loop checks them
    // all. Another text that must be unique needs only a row here.
    constexpr std::pair<const char*, std::string Hero::*> kOwn[] = {
        {"name", &Hero::name},
        {"portrait_id", &Hero::portrait_id},
        {"prototype_id", &Hero::prototype_id},
        {"voiceOverName", &Hero::voiceOverName},
        {"commentatorClassIntroLine", &Hero::commentatorClassIntroLine}};
    for (const auto& [field, text] : kOwn) {
        // A new map for each field, because a name may equal another hero's portrait_id without
        // harm.
        std::map<std::string, uint32_t> known;
        for (const Hero* hero : heroes) {
            // emplace keeps the earlier entry when the text is known already, so later heroes are
            // all measured against the first. If heroes 1, 2 and 3 share a name, there are two
            // faults, for 2 and for 3, and both point to 1.
            const auto [first, isNew] = known.emplace(hero->*text, hero->id);
            // Empty texts are passed over: they are reported as missing for each hero, and would
            // otherwise be called copies of one another too.
            if (isNew || first->first.empty()) continue;
            faults.push_back("CharacterEntityTemplate " + std::to_string(hero->id) + "." + field +
                             " is also that of CharacterEntityTemplate " +
                             std::to_string(first->second));
        }
    }
}

// Whether a weapon shows anything: in a hand, as another body, or by a card of the hero, which has
// the last word on his first weapon.
bool IsSeen(const GearTemplate& gear, const CharacterEntityTemplate& hero,
            const GameConfig& config) {
    // Generic because gear and cards carry the same two weapon fields; one filled hand is enough.
    const auto isInHand = [](const auto& holder) {
        return !holder.rightWeaponPrototype_id.empty() || !holder.leftWeaponPrototype_id.empty();
    };
    if (isInHand(gear) || !gear.skinPrototype_id.empty()) return true;
    // A card can stand in only for Weapon1, so a Weapon2 that shows nothing itself is reported
    // whatever the cards hold.
    return gear.slot == GearSlot::Weapon1 &&
           std::ranges::any_of(config.characterCards, [&](const auto& card) {
               return card->entity() == &hero && isInHand(*card);
           });
}

// A copied hero's weapons often still belong to the hero that he was copied from.
void CheckWeapons(const CharacterEntityTemplate& hero, const GameConfig& config,
                  std::vector<std::string>& faults) {
    for (const GearTemplate* gear : hero.defaultGears()) {
        if (!gear) continue;
        const std::string place = "GearTemplate " + std::to_string(gear->id);
        if (gear->name.empty()) faults.push_back(place + ".name is missing");
        // Asked only of gear that has an ultimate ability; without one, an empty ultimate is no
        // fault.
        if (gear->ultimateAbility() && gear->ultimate.empty()) {
            faults.push_back(place +
                             ".ultimate is missing, and nothing sets off ultimateAbility_id");
        }
        if (gear->slot == GearSlot::None) {
            faults.push_back(place + ".slot is missing, and nobody could hold it");
        }
        // Gear in other slots may stay invisible, so only the two weapon slots are tested.
        const bool isWeapon = gear->slot == GearSlot::Weapon1 || gear->slot == GearSlot::Weapon2;
        if (isWeapon && !IsSeen(*gear, hero, config)) {
            faults.push_back(
                place + ".rightWeaponPrototype_id is missing, and nobody would see the weapon");
        }
        if (!Contains(gear->owners_id, hero.id)) {
            faults.push_back(place + ".owners_id must name CharacterEntityTemplate " +
                             std::to_string(hero.id) + ", who begins with it");
        }
        // The fault names the ability and not the gear, since the icon is missing there. An
        // ability that several pieces of gear use is therefore reported once for each use.
        for (const AbilityTemplate* ability :
             {gear->primaryAbility(), gear->secondaryAbility(), gear->ultimateAbility()}) {
            if (!ability || !ability->hudIcon_id.empty()) continue;
            faults.push_back("AbilityTemplate " + ability->id +
                             ".hudIcon_id is missing, and so is the picture on its button");
        }
    }
}

void CheckCard(const CharacterCardTemplate& card, std::vector<std::string>& faults) {
    // Adds the fault when the condition does not hold, so each line below reads as a rule that the
    // card must obey.
    const auto require = [&](bool isThere, const char* fault) {
        if (isThere) return;
        faults.push_back("CharacterCardTemplate " + std::to_string(card.id) + fault);
    };
    require(card.entity() != nullptr, ".entity_id is missing, and the card is nobody's");
    require(!card.name.empty(), ".name is missing");
    require(!card.leveling_id.empty(),
            ".leveling_id is missing, and no match lets anybody in with it");
    require(!card.minDivision_id.empty(),
            ".minDivision_id is missing, and the card comes from no box");
    // A perk gets one fault however many of its three texts are empty.
    for (const CharacterPerk* perk : card.perks()) {
        if (!perk || !(perk->name.empty() || perk->desc.empty() || perk->icon_id.empty())) continue;
        faults.push_back("CharacterPerk " + std::to_string(perk->id) +
                         " needs a name, a desc and an icon_id");
    }
}

}  // namespace

std::vector<std::string> FindHeroFaults(const GameConfig& config) {
    std::vector<std::string> faults;
    // Worked out once before the walk, because it walks all the records itself.
    const auto toWin = FindHeroesToWin(config);
    std::vector<const CharacterEntityTemplate*> heroes;
    // The callback sees records of every type; for those that are not heroes, the cast leaves hero
    // null.
    ForEachRecord(config, [&](const std::string& place, const ProtoItem& record) {
        const auto* hero = As<CharacterEntityTemplate>(&record);
        const auto require = [&](bool isThere, const char* fault) {
            if (!isThere) faults.push_back(place + fault);
        };
        // These two rules hold for any hero with a card, even one that the visibility test below
        // turns away, so they have to stand before it.
        if (hero && HasCard(config, hero)) {
            require(!hero->defaultGears_id.empty(),
                    ".defaultGears_id is missing, and nobody would see him");
            require(!hero->tags_id.empty(), ".tags_id is missing, and nobody would see him");
        }
        // Everything below reads hero without testing it, so this call must also keep out the null
        // of other records.
        if (!GameConfigCache::IsCharacterVisible(hero, false)) return;
        require(toWin.contains(hero),
                " is won by nobody: startingCards or a reward must hold a card of his");
        require(IsPlayedByBots(config, hero),
                " is played by no bot: GameplaySettings.aiEntityTemplates_id must name him");
        require(!hero->name.empty(), ".name is missing");
        require(!hero->desc.empty(), ".desc is missing");
        require(IsSet(hero->hp), ".hp is missing, and he could not live");
        require(IsSet(hero->speed), ".speed is missing, and he could not walk");
        require(IsSet(hero->physicalRadius), ".physicalRadius is missing, and he had no body");
        require(IsSet(hero->height), ".height is missing, and his name would lie at his feet");
        // A class with a threat2dp of zero or less is reported just like a missing class.
        require(hero->entityClass() && hero->entityClass()->threat2dp > 0,
                ".entityClass_id names no class that anybody aims at, such as \"hero\"");
        require(!hero->leveling_id.empty(), ".leveling_id is missing, and he would never grow");
        require(!hero->portrait_id.empty(), ".portrait_id is missing");
        require(!hero->prototype_id.empty(), ".prototype_id is missing");
        require(!hero->voiceOverName.empty(), ".voiceOverName is missing, and he would be silent");
        require(!hero->commentatorClassIntroLine.empty(),
                ".commentatorClassIntroLine is missing, and nobody would announce him");
        // Fails for an empty list as well: none_of alone would be true for it. The fault is one
        // for the whole list and does not tell which entry is incomplete.
        require(!hero->abilitiesInfo.empty() &&
                    std::ranges::none_of(hero->abilitiesInfo,
                                         [](const auto& info) {
                                             return info->name.empty() || info->typeDesc.empty() ||
                                                    info->icon_id.empty();
                                         }),
                ".abilitiesInfo must name, describe and picture each ability");
        require(hero->buttonsControl && !hero->buttonsControl->buttons.empty(),
                ".buttonsControl is missing, and thumbs would find no weapon");
        require(!hero->onDeathTipDisplay.empty(), ".onDeathTipDisplay is missing");
        // The reverse of the rules around it: here the field has to be absent.
        require(!hero->requirement,
                ".requirement is asked by nobody: who has a card of his may play him");
        CheckWeapons(*hero, config, faults);
        // Only heroes that passed the visibility test are gathered, so a hidden copy may share
        // texts with a visible hero.
        heroes.push_back(hero);
    });
    CheckIsNobodyElses(heroes, faults);
    std::map<std::string, uint32_t> cards;
    for (const auto& card : config.characterCards) {
        const EntityTemplate* hero = card->entity();
        // Cards of hidden heroes are skipped, but a card without a hero goes on, so that CheckCard
        // can report its missing entity_id.
        if (hero && !GameConfigCache::IsCharacterVisible(hero, false)) continue;
        CheckCard(*card, faults);
        // Works like the comparison of heroes: the first card with a name keeps it, and later ones
        // are reported against it. Hidden heroes' cards never enter the map.
        const auto [first, isNew] = cards.emplace(card->name, card->id);
        if (isNew || card->name.empty()) continue;
        faults.push_back("CharacterCardTemplate " + std::to_string(card->id) +
                         ".name is also that of CharacterCardTemplate " +
                         std::to_string(first->second));
    }
    const auto first = static_cast<int>(FindFirstHeroes(config).size());
    for (const auto& step : config.tutorialSteps) {
        if (!IsMetByNewcomers(*step, first)) continue;
        faults.push_back("TutorialStep " + std::to_string(step->id) +
                         ".requirement must ask for more than the " + std::to_string(first) +
                         " heroes that everybody begins with (startingCards)");
    }
    return faults;
}

}  // namespace grindle
