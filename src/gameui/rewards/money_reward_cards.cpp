/*
 * Tells a change of balance, counting from the old total to the new one. CurrencyRewardCard sets
 * the timing and calls ShowBefore and ShowAfter on the way. TrophyRewardCard fills in these two
 * hooks to move a division bar along with the count.
 */
#include "gameui/rewards/money_reward_cards.h"

#include <algorithm>
#include <limits>

#include "app/config/game_config_handle.h"
#include "config/rules/levels.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "meta/economy/rewarding_steps.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

// The new balance, which never is less than nothing, whatever was given or taken.
int BalanceAfter(const RewardingMoneyStep& step) {
    const CurrencyTemplate* currency = step.Money.currency();
    // Without a currency, or with a max of 0, the limit is that of int. With a max of 1000, 950 +
    // 100 gives 1000, and 30 - 50 gives 0.
    const int64_t top =
        currency && currency->max > 0 ? currency->max : std::numeric_limits<int>::max();
    // Added in 64 bits, so that two large amounts cannot overflow before the clamp.
    const int64_t sum = int64_t{step.MoneyBefore.amount} + step.Money.amount;
    return static_cast<int>(std::clamp<int64_t>(sum, 0, top));
}

LevelAndXp DivisionOf(int trophies, const GameConfigCache& cache) {
    // Starts in division 1 with all trophies as its XP; the update then finds the division they
    // lead to.
    LevelAndXp division{1, trophies};
    UpdateTrophyDivisionBasedOnXP(division.Level, division.Xp, cache);
    return division;
}

}  // namespace

Routine CurrencyRewardCard::PopulateAnimated(std::shared_ptr<const RewardingStep> step) {
    const auto& money = dynamic_cast<const RewardingMoneyStep&>(*step);
    const int after = BalanceAfter(money);
    // Set while still to be hidden, so that the old balance is what appears when the object is
    // turned on below.
    if (newTotalCurrency) newTotalCurrency->Set(money.MoneyBefore);
    SetActiveIfExists(newTotalCurrency, false);
    if (symbol) {
        symbol->UseLargeImage = true;
        symbol->Set(money.Money);
    }
    ShowBefore(money.MoneyBefore.amount);
    co_await Seconds{0.75};
    ShowAfter(after);
    if (newTotalCurrency) {
        newTotalCurrency->Object().SetActive(true);
        co_await Seconds{0.5};
        if (!countSound.empty()) GetEngine().audio.Post(countSound);
        newTotalCurrency->AnimatedTo(after, 0.5f);
    }
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    co_await Seconds{dialogs.currencyRewardDelaySecs};
}

void TrophyRewardCard::ShowBefore(int balance) {
    if (divisionLevelBar) divisionLevelBar->Set(DivisionOf(balance, gameConfig_->Cache()), 0);
}
void TrophyRewardCard::ShowAfter(int balance) {
    if (!divisionLevelBar) return;
    divisionLevelBar->SetAnimated(DivisionOf(balance, gameConfig_->Cache()), 0, 0.5f);
}

}  // namespace grindle
