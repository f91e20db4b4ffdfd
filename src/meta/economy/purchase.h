#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>

#include "analytics/analytic_event.h"
#include "config/meta/rewards.h"

namespace grindle {

class PlayerProfile;
class RewardingGroup;

// Something that the player can buy, at the price that he was shown. The parts of the profile make
// these; BuyingHelper buys them for a button, TryPurchase for a rule.
struct [[nodiscard]] Purchase {
    // A purchase of what cannot be bought.
    Purchase() : Report("") {}
    // A null price is free. Reports call it by its item and group ("chest", "perk", "booster"...).
    Purchase(const Money* price, std::string_view item, std::string_view itemGroup,
             std::function<void(RewardingGroup& rewards)> give);

    Money Price;
    AnalyticEvent Report;                               // without a name nothing is reported
    std::function<void(RewardingGroup& rewards)> Give;  // none for what cannot be bought
    // Whether the thing is still there; asked again after a dialog. None means that it always is.
    std::function<bool()> IsOffered;
    // Money that the thing holds, which must fit below the ceilings. Null when there is none.
    const RewardTemplate* Gives = nullptr;

    bool CanBeHad() const { return Give && Price.amount >= 0 && (!IsOffered || IsOffered()); }
};

// What it costs, in premium currency, to skip a wait; nothing without one.
int GetSkipPrice(const PlayerProfile& profile, std::optional<std::chrono::milliseconds> left);
// Opens a box that still takes time, for the price of this moment; nobody can where the game has no
// prices for that. One that is ready is no purchase.
Purchase SkipWait(const PlayerProfile& profile, std::optional<std::chrono::milliseconds> left,
                  std::string_view box, std::function<void(RewardingGroup& rewards)> open);

// The currency whose ceiling a reward would hit; null when there is room for all of it.
const CurrencyTemplate* FindFullCurrency(const PlayerProfile& profile,
                                         const RewardTemplate* reward);

// Pays for a purchase; there is no other way. Checks that the thing can be had, that no ceiling
// cuts it and that the balance suffices; then takes the money, gives the thing, marks the profile
// for saving and reports it. Null when it is refused, and then nothing has changed.
std::shared_ptr<RewardingGroup> TryPurchase(PlayerProfile& profile, const Purchase& purchase);

}  // namespace grindle
