#pragma once

#include "config/meta/rewards.h"
#include "meta/economy/rewarding_group.h"

namespace grindle {

class ValueModifiers;
struct CharacterCardTemplate;
struct GachaBoxTemplate;

// Gives the player what records promise, and notes each thing in the group of its event.
struct RewardsSystem {
    // Gives all that the template holds; nothing for none. Boxes are opened at once. What cannot be
    // given is logged, and the rest is given all the same.
    static void ClaimRewards(const RewardTemplate* reward, const ValueModifiers* modifiers,
                             RewardingGroup& group);
    // Gives money; the modifiers of the player may change the amount.
    static void RewardMoney(const Money& money, const ValueModifiers* modifiers,
                            RewardingGroup& group);
    static void RewardCharacterCard(const CharacterCardTemplate* card, int count,
                                    RewardingGroup& group);
};

}  // namespace grindle
