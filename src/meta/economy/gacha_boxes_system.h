#pragma once

#include <map>
#include <string_view>

#include "config/meta/gacha.h"
#include "meta/economy/rewarding_group.h"

namespace grindle {

class ValueModifiers;
struct CharacterCardRarityTemplate;

// Opens boxes: prizes drawn by weight, a fixed reward, and cards by their rarity.
struct GachaBoxesSystem {
    // Gives the player all that is in the box.
    static void ClaimGachBox(const GachaBoxTemplate& box, const ValueModifiers* modifiers,
                             RewardingGroup& group);
    // The box that a match gives; often none.
    static const GachaBoxTemplate* RollGachBoxDrop(PlayerProfile& profile,
                                                   const List<Box<GachaBoxDropTemplate>>& drops);
    // How many cards the box is likely to hold, without chance, for those who look at it. Adds to
    // the counts, and returns how many cards there are at most.
    using CardCounts = std::map<const CharacterCardRarityTemplate*, int>;
    static int GetCardRarityCounts(const PlayerProfile& profile, const GachaBoxTemplate& box,
                                   CardCounts& countsByRarity);
    // Whether all cards that the box may draw for him are at their best already.
    static bool AreCardsAtBest(const PlayerProfile& profile, const GachaBoxTemplate& box);
};

}  // namespace grindle
