#include "meta/economy/rewarding_steps.h"

#include <tuple>

#include "analytics/analytic_event_signal.h"
#include "config/meta/cards.h"
#include "config/meta/levelling.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "config/rules/money.h"
#include "config/ui/menu.h"
#include "meta/economy/player_monies.h"
#include "meta/profile/player_profile.h"

namespace grindle {

bool RewardingMoneyStep::IsTrophies() const {
    const auto& meta = Money.GetDb<GameConfig>().metaConfig;
    return meta && Money.currency_id && meta->trophiesCurrency_id == Money.currency_id;
}

bool RewardingMoneyStep::TryCollateWith(const RewardingStep& later) {
    const auto* more = dynamic_cast<const RewardingMoneyStep*>(&later);
    if (!more || more->Money.currency_id != Money.currency_id) return false;
    Money.amount += more->Money.amount;
    Name = ToFriendlyString(Money);
    return true;
}

void RewardingMoneyStep::SendAnalytic(const RewardingGroup& parent, std::string_view source,
                                      AnalyticEventSignal& analyticsEvents) const {
    const CurrencyTemplate* currency = Money.currency();
    if (!currency) return;
    AnalyticEvent event = AnalyticEvent::CreateCollect(currency->idLabel, "currency");
    event.AddToAttribute("ig_item_quantity", Money.amount);
    if (!source.empty()) event.AddToAttribute("reward_source", source);
    parent.Profile.Monies.PopulateCurrencyParams(event);
    analyticsEvents.Dispatch(event);
}

std::vector<const ScenoAsset*> RewardingMoneyStep::GetScreenAssets(
    const UIRewardingConfig& config) const {
    return {IsTrophies() ? config.trophyRewardScreen() : config.currencyRewardScreen()};
}

bool RewardingCharacterCardGainedStep::TryCollateWith(const RewardingStep& later) {
    const auto* more = dynamic_cast<const RewardingCharacterCardGainedStep*>(&later);
    if (!more || more->CardGained != CardGained) return false;
    CardCountGained += more->CardCountGained;
    return true;
}

std::vector<const ScenoAsset*> RewardingCharacterCardGainedStep::GetScreenAssets(
    const UIRewardingConfig& config) const {
    std::vector<const ScenoAsset*> screens;
    if (HeroJustUnlocked) screens.push_back(config.characterUnlockedScreen());
    screens.push_back(config.characterCardRewardScreen());
    return screens;
}

int RewardingCharacterCardGainedStep::CompareTo(
    const RewardingCharacterCardGainedStep& other) const {
    // New heroes first, then cards that the player had, then the common ones before the rare.
    const auto place = [](const RewardingCharacterCardGainedStep& step) {
        const auto* levels = step.CardGained ? step.CardGained->leveling() : nullptr;
        const auto* rarity = levels ? levels->rarity() : nullptr;
        return std::tuple(!step.HeroJustUnlocked, step.CardLevelBefore == 0,
                          rarity ? rarity->order : 0);
    };
    return place(*this) < place(other) ? -1 : place(other) < place(*this) ? 1 : 0;
}

}  // namespace grindle
