/*
 * Builds purchases and carries them out. A purchase brings its price, its report and the function
 * that gives the thing. TryPurchase makes all its checks first and only then takes the money and
 * calls that function, so a refusal neither takes nor gives anything.
 */
#include "meta/economy/purchase.h"

#include "config/root/settings.h"
#include "config/rules/money.h"
#include "config/rules/prices.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_group.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

bool Waits(std::optional<std::chrono::milliseconds> left) {
    return left && left->count() > 0;
}

}  // namespace

Purchase::Purchase(const Money* price, std::string_view item, std::string_view itemGroup,
                   std::function<void(RewardingGroup& rewards)> give)
    : Report(AnalyticEvent::CreatePurchase(item, itemGroup, price, 1)), Give(std::move(give)) {
    if (price) Price = *price;
}

int GetSkipPrice(const PlayerProfile& profile, std::optional<std::chrono::milliseconds> left) {
    const auto& prices = OrDefault(profile.Config().metaConfig).payToSkipPrices;
    return Waits(left) && !prices.empty() ? ConvertPrice(prices, *left) : 0;
}

Purchase SkipWait(const PlayerProfile& profile, std::optional<std::chrono::milliseconds> left,
                  std::string_view box, std::function<void(RewardingGroup& rewards)> open) {
    const bool hasPrice = !OrDefault(profile.Config().metaConfig).payToSkipPrices.empty();
    // Without prices a waiting box would come out at 0 and open for nothing. A ready one may pass,
    // since it costs nothing anyway.
    if (Waits(left) && !hasPrice) return {};
    Money price;
    price.SetCurrency(profile.Monies.PremiumCurrency());
    price.amount = GetSkipPrice(profile, left);
    Purchase purchase(&price, box, "chestSkip", std::move(open));
    if (price.amount == 0) purchase.Report = AnalyticEvent("");
    return purchase;
}

const CurrencyTemplate* FindFullCurrency(const PlayerProfile& profile,
                                         const RewardTemplate* reward) {
    if (!reward) return nullptr;
    for (const auto& money : reward->monies) {
        if (Exists(money.Get()) &&
            !profile.Monies.CanBuyCurrency(*money->currency(), money->amount)) {
            return money->currency();
        }
    }
    return nullptr;
}

std::shared_ptr<RewardingGroup> TryPurchase(PlayerProfile& profile, const Purchase& purchase) {
    const Money& price = purchase.Price;
    // A free purchase needs no currency; any other price without one is refused before CanAfford
    // is asked.
    const bool canPay = price.amount == 0 || (price.currency() && profile.Monies.CanAfford(&price));
    if (!purchase.CanBeHad() || !canPay || FindFullCurrency(profile, purchase.Gives)) {
        return nullptr;
    }
    // The group notes level and XP when it is made, so it must exist before Give changes them.
    auto rewards = std::make_shared<RewardingGroup>(profile);
    profile.Monies.Deduct(&price);
    purchase.Give(*rewards);
    profile.MarkDirty();
    if (!purchase.Report.EventName.empty()) profile.AnalyticalEvent.Dispatch(purchase.Report);
    // This closes the group, so Give must have added its steps by now; a later one throws.
    rewards->SendAnalytic(profile.AnalyticalEvent, "purchase");
    return rewards;
}

}  // namespace grindle
