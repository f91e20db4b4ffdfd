#include "config/root/game_config_cache.h"

#include <algorithm>

#include "config/gameplay/bots.h"
#include "config/gameplay/entities.h"
#include "config/meta/cards.h"

namespace grindle {

const std::vector<const CharacterCardTemplate*>& GameConfigCache::AllCharacterCards() {
    if (allCharacterCards_.empty()) {
        for (const auto& card : Config.characterCards) {
            if (card && card->entity()) allCharacterCards_.push_back(card.Get());
        }
        std::stable_sort(allCharacterCards_.begin(), allCharacterCards_.end(),
                         [](const auto* a, const auto* b) { return a->ordering < b->ordering; });
    }
    return allCharacterCards_;
}

const AiTemplate* GameConfigCache::GetAiTemplateForTrophies(int trophies) {
    if (sortedAiTemplates_.empty()) {
        for (const auto& ai : Config.aIs) {
            if (ai && ai->minTrophiesFilter >= 0) sortedAiTemplates_.push_back(ai.Get());
        }
        std::stable_sort(sortedAiTemplates_.begin(), sortedAiTemplates_.end(),
                         [](const auto* a, const auto* b) {
                             return a->minTrophiesFilter < b->minTrophiesFilter;
                         });
    }
    const AiTemplate* found = sortedAiTemplates_.empty() ? nullptr : sortedAiTemplates_.front();
    for (const AiTemplate* ai : sortedAiTemplates_) {
        if (ai->minTrophiesFilter <= trophies) found = ai;
    }
    return found;
}

}  // namespace grindle
