/*
 * Turns a reward template into changes of the profile and notes them as steps in the group.
 * ClaimRewards gives money first, then boxes, then cards, and the group keeps that order. Money
 * and cards go through the two other methods, boxes through GachaBoxesSystem with the same group.
 */
#include "meta/economy/rewards_system.h"

#include "app/config/config_extensions.h"
#include "config/meta/cards.h"
#include "config/meta/gacha.h"
#include "config/rules/money.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "meta/economy/gacha_boxes_system.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/meta_errors.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

// Keeps one failed item from stopping those after it. Only Error is caught, other exceptions end
// the claim, and nothing given before is taken back.
template <class Give>
void TryToGive(const RewardTemplate& reward, Give give) {
    try {
        give();
    } catch (const Error& error) {
        Logger::Error(MetaErrorCodes::Rewards, "Cannot give all of the reward", reward.name, error);
    }
}

}  // namespace

void RewardsSystem::ClaimRewards(const RewardTemplate* reward, const ValueModifiers* modifiers,
                                 RewardingGroup& group) {
    if (!reward) return;
    // Stands outside TryToGive, so that a closed group stops the whole claim instead of being
    // handled as a failure of single items.
    group.CheckOpen();
    for (const auto& money : reward->monies) {
        if (money) TryToGive(*reward, [&] { RewardMoney(*money, modifiers, group); });
    }
    for (const GachaBoxTemplate* box : reward->gachaBoxes()) {
        if (!box) continue;
        TryToGive(*reward, [&] { GachaBoxesSystem::ClaimGachBox(*box, nullptr, group); });
    }
    for (const auto& card : reward->cards) {
        if (!card) continue;
        TryToGive(*reward, [&] { RewardCharacterCard(card->card(), card->count, group); });
    }
}

void RewardsSystem::RewardMoney(const Money& money, const ValueModifiers* modifiers,
                                RewardingGroup& group) {
    if (!Exists(&money)) return;
    // Must come before the balance changes, or a closed group would throw in Add when the money is
    // already booked without a step.
    group.CheckOpen();
    PlayerMonies& monies = group.Profile.Monies;
    const auto step = std::make_shared<RewardingMoneyStep>();
    step->Money = money;
    if (modifiers) {
        step->Money.amount = ConfigExtensions::GetModifiedCurrency(
            *modifiers, group.Profile.ConfigCache(), money.currency_id, money.amount);
    }
    step->MoneyBefore = money;
    const int before = monies.Get(money.currency_id);
    // Money from a new player level is shown last, so it is left out here: with a balance of 500,
    // of which 200 came from the level, the step starts at 300. The real change below still needs
    // the full 500.
    step->MoneyBefore.amount = before - group.GetPlayerLevelingMoney(money.currency_id);
    monies.Add(&step->Money);
    // The step tells what really changed: there may have been less to take, or no room for all.
    step->Money.amount = monies.Get(money.currency_id) - before;
    // If 50 were to be taken and the balance went from 30 to 0, the step says -30; if it did not
    // move, there is no step.
    if (step->Money.amount == 0) return;
    step->Name = ToFriendlyString(step->Money);
    group.Add(step);
}

void RewardsSystem::RewardCharacterCard(const CharacterCardTemplate* card, int count,
                                        RewardingGroup& group) {
    if (auto step = group.Profile.CharacterCards.Add(card, count)) group.Add(std::move(step));
}

}  // namespace grindle
