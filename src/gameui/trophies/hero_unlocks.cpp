/*
 * Collects the heroes that cards bring, keyed by the trophies needed, and fills portraits from one
 * such list.
 */
#include "gameui/trophies/hero_unlocks.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "config/meta/arenas.h"
#include "config/meta/cards.h"
#include "config/root/game_config_cache.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

std::map<int, std::vector<const EntityTemplate*>> GetHeroesByTrophies(
    const GameConfigCache& cache) {
    std::vector<std::pair<const EntityTemplate*, int>> heroes;
    for (const CharacterCardTemplate* card : cache.AllCharacterCards) {
        const TrophyDivision* division = card->minDivision();
        const EntityTemplate* hero = card->entity();
        if (!division || !hero) continue;
        // A hero with several cards is listed once, at the lowest number: cards at 300 and 100
        // leave him at 100. The vector keeps heroes in the order of their first cards, which
        // byTrophies passes on.
        const auto known =
            std::ranges::find(heroes, hero, [](const auto& each) { return each.first; });
        if (known == heroes.end()) {
            heroes.emplace_back(hero, division->minTrophies);
        } else {
            known->second = std::min(known->second, division->minTrophies);
        }
    }
    std::map<int, std::vector<const EntityTemplate*>> byTrophies;
    for (const auto& [hero, trophies] : heroes) byTrophies[trophies].push_back(hero);
    return byTrophies;
}

void ShowUnlocks(const std::vector<const EntityTemplate*>& heroes, SceneObject* holder,
                 const std::vector<EntityPortraitPanel*>& portraits) {
    SetActiveIfExists(holder, !heroes.empty());
    // Portraits past the last hero are hidden, and heroes past the last portrait are left out: 3
    // heroes and 2 portraits show the first 2.
    for (size_t i = 0; i < portraits.size(); ++i) {
        SetActiveIfExists(portraits[i], i < heroes.size());
        if (i < heroes.size()) portraits[i]->Populate(*heroes[i], false);
    }
}

}  // namespace grindle
