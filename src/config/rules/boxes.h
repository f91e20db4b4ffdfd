#pragma once

#include <algorithm>
#include <cstdint>

#include "config/meta/cards.h"
#include "config/meta/gacha.h"

namespace grindle {

// Draws one of the items, each as likely as its weight says; weights below 0 count as 0. `draw`
// gives a number from 1 to the total it is handed. Null when there is nothing to choose from.
template <class Items, class WeightOf, class Draw>
auto ChooseFromWeight(const Items& items, WeightOf weightOf, Draw draw) ->
    typename Items::value_type {
    const auto weight = [&](const auto& item) { return std::max<int64_t>(weightOf(*item), 0); };
    int64_t total = 0;
    for (const auto& item : items) total += weight(item);
    if (total == 0) return nullptr;
    int64_t left = draw(total);
    for (const auto& item : items) {
        left -= weight(item);
        if (left <= 0 && weight(item) > 0) return item;
    }
    return nullptr;
}

// The box that a roll from 0 to 1 gives; often none.
const GachaBoxTemplate* RollGachaBoxDrop(const List<Box<GachaBoxDropTemplate>>& drops, float roll);

// Whether the box gives cards beside its prizes.
bool DropsCards(const GachaBoxTemplate& box);
// How many of `total` cards are of a rarity, with a fraction that is the chance of one more.
float GetExpectedCards(const GachaBoxTemplate& box, const CharacterCardRarityTemplate& rarity,
                       int total);
// How many copies of a card a box gives at once; `roll` is from 0 to 1.
int GetCardStackSize(const GachaBoxTemplate& box, const CharacterCardRarityTemplate& rarity,
                     float roll);

}  // namespace grindle
