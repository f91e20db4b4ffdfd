/*
 * Decides what a gacha box gives: a further box by chance, and cards by rarity and stack size. The
 * random rolls come from the caller, so equal input gives equal results.
 */
#include "config/rules/boxes.h"

#include "foundation/math/rounding.h"

namespace grindle {

const GachaBoxTemplate* RollGachaBoxDrop(const List<Box<GachaBoxDropTemplate>>& drops, float roll) {
    float reached = 0;
    for (const auto& drop : drops) {
        // Without this test a roll of 0 would land on an entry that has no chance.
        if (!drop || !(drop->chance > 0)) continue;
        reached += drop->chance;
        // Chances add up along the list: with 0.1 and 0.2, a roll of 0.25 gives the second box and
        // one of 0.5 gives none.
        if (roll <= reached) return drop->box();
    }
    return nullptr;
}

bool DropsCards(const GachaBoxTemplate& box) {
    return box.cardsCount >= 1 &&
           (box.cardsUsingUserDivision || box.cardsArena() || box.cardsDivision());
}

float GetExpectedCards(const GachaBoxTemplate& box, const CharacterCardRarityTemplate& rarity,
                       int total) {
    // At 10, 25 cards hold 2.5 of the rarity, or 5 in a tournament box. The lower limit of 1
    // prevents a division by zero and more cards than the total.
    const float oneIn = static_cast<float>(rarity.gachaEverNcards);
    // Tournament boxes are twice as generous.
    return static_cast<float>(total) / std::max(1.0f, box.tournamentDropChance ? oneIn / 2 : oneIn);
}

int GetCardStackSize(const GachaBoxTemplate& box, const CharacterCardRarityTemplate& rarity,
                     float roll) {
    const auto bound = [&](int least, float share) {
        return std::max(static_cast<float>(least), static_cast<float>(box.cardsCount) * share);
    };
    // For 100 cards, shares of 0.1 and 0.3 with low bounds of 2 and 4 give 10 and 30, so a roll of
    // 0.5 gives 20 copies.
    const float smallest = bound(rarity.gachaMinCardsLowBound, rarity.gachaMinCardsPercent);
    const float largest = bound(rarity.gachaMaxCardsLowBound, rarity.gachaMaxCardsPercent);
    return std::max(1, RoundToInt(smallest + (largest - smallest) * roll));
}

}  // namespace grindle
