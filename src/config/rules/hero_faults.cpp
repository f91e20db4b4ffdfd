#include "config/rules/hero_faults.h"

#include <algorithm>
#include <set>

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
    std::set<const EntityTemplate*> heroes = FindFirstHeroes(config);
    const auto add = [&](const CharacterCardTemplate* card) {
        if (card) heroes.insert(card->entity());
    };
    ForEachRecord(config, [&](const std::string&, const ProtoItem& record) {
        if (const auto* reward = As<CharacterCardReward>(&record)) add(reward->card());
        const auto* box = As<GachaBoxTemplate>(&record);
        if (!box || box->cardsCount <= 0 || box->onlyExistingCharacters) return;
        for (const auto& card : config.characterCards) add(card.Get());
    });
    return heroes;
}

// A tutorial step that everybody has behind him from the start would point out nothing.
bool IsMetByNewcomers(const TutorialStep& step, int heroes) {
    const auto* requirement = step.requirement.Get();
    if (!requirement) return false;
    return std::ranges::any_of(requirement->requirements, [&](const auto& item) {
        const auto* count = As<RequireHeroCount>(item.Get());
        return count && Compare(count->numOwnedHeroesComparer, heroes, count->numOwnedHeroes);
    });
}

bool HasCard(const GameConfig& config, const EntityTemplate* hero) {
    return std::ranges::any_of(config.characterCards,
                               [&](const auto& card) { return card->entity() == hero; });
}

bool IsPlayedByBots(const GameConfig& config, const EntityTemplate* hero) {
    return config.GameplaySettings &&
           std::ranges::count(config.GameplaySettings->aiEntityTemplates(), hero) > 0;
}

// A copied hero's weapons often still belong to the hero that he was copied from.
void CheckWeapons(const CharacterEntityTemplate& hero, std::vector<std::string>& faults) {
    for (const GearTemplate* gear : hero.defaultGears()) {
        if (!gear) continue;
        const std::string place = "GearTemplate " + std::to_string(gear->id);
        if (gear->slot == GearSlot::None) {
            faults.push_back(place + ".slot is missing, and nobody could hold it");
        }
        if (!Contains(gear->owners_id, hero.id)) {
            faults.push_back(place + ".owners_id must name CharacterEntityTemplate " +
                             std::to_string(hero.id) + ", who begins with it");
        }
    }
}

void CheckCard(const CharacterCardTemplate& card, std::vector<std::string>& faults) {
    const auto require = [&](const std::string& value, const char* fault) {
        if (!value.empty()) return;
        faults.push_back("CharacterCardTemplate " + std::to_string(card.id) + fault);
    };
    require(card.name, ".name is missing");
    require(card.leveling_id, ".leveling_id is missing, and no match lets anybody in with it");
    require(card.minDivision_id, ".minDivision_id is missing, and the card comes from no box");
}

}  // namespace

std::vector<std::string> FindHeroFaults(const GameConfig& config) {
    std::vector<std::string> faults;
    const auto toWin = FindHeroesToWin(config);
    ForEachRecord(config, [&](const std::string& place, const ProtoItem& record) {
        const auto* hero = As<CharacterEntityTemplate>(&record);
        const auto require = [&](bool isThere, const char* fault) {
            if (!isThere) faults.push_back(place + fault);
        };
        if (hero && HasCard(config, hero)) {
            require(!hero->defaultGears_id.empty(),
                    ".defaultGears_id is missing, and nobody would see him");
            require(!hero->tags_id.empty(), ".tags_id is missing, and nobody would see him");
        }
        if (!GameConfigCache::IsCharacterVisible(hero, false)) return;
        require(toWin.contains(hero),
                " is won by nobody: startingCards or a reward must hold a card of his");
        require(IsPlayedByBots(config, hero),
                " is played by no bot: GameplaySettings.aiEntityTemplates_id must name him");
        require(!hero->name.empty(), ".name is missing");
        require(bool(hero->hp), ".hp is missing, and he could not live");
        require(bool(hero->speed), ".speed is missing, and he could not walk");
        require(!hero->leveling_id.empty(), ".leveling_id is missing, and he would never grow");
        require(!hero->portrait_id.empty(), ".portrait_id is missing");
        require(!hero->prototype_id.empty(), ".prototype_id is missing");
        require(!hero->voiceOverName.empty(), ".voiceOverName is missing, and he would be silent");
        require(!hero->onDeathTipDisplay.empty(), ".onDeathTipDisplay is missing");
        require(!hero->requirement,
                ".requirement is asked by nobody: who has a card of his may play him");
        CheckWeapons(*hero, faults);
    });
    for (const auto& card : config.characterCards) {
        if (GameConfigCache::IsCharacterVisible(card->entity(), false)) CheckCard(*card, faults);
    }
    const auto first = static_cast<int>(FindFirstHeroes(config).size());
    for (const auto& step : config.tutorialSteps) {
        if (!IsMetByNewcomers(*step, first)) continue;
        faults.push_back("TutorialStep " + std::to_string(step->id) +
                         ".requirement is met by everybody, who begins with " +
                         std::to_string(first) + " heroes");
    }
    return faults;
}

}  // namespace grindle
