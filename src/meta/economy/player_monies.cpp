/*
 * Holds the player's balances as pairs of currency id and amount, apart from the profile's
 * transfer object. PopulateFromTO fills them and PopulateToTO writes them back. Changes during
 * play, from Add, Deduct or a conversion, end in Set, which limits the amount, stores it, marks
 * the profile dirty and then dispatches Changed. Loading calls Store directly and so announces
 * nothing. RewardTrophies works out what a match is worth and leaves the payment to RewardsSystem.
 */
#include "meta/economy/player_monies.h"

#include <algorithm>
#include <limits>

#include "config/gameplay/levels.h"
#include "config/rules/bonuses.h"
#include "config/rules/matchmaking.h"
#include "config/rules/money.h"
#include "config/rules/prices.h"
#include "foundation/core/errors.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/rewards_system.h"
#include "meta/match/elo_calc.h"
#include "meta/match/world_result.h"
#include "meta/profile/player_profile.h"
#include "meta/profile/player_profile_stats.h"

namespace grindle {
namespace {

constexpr std::string_view kGearXp = "gearXp";

std::string Lower(std::string text) {
    for (char& c : text) {
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    }
    return text;
}

// A maximum of 0 or less means that the currency has no limit but that of int. With a maximum of
// 500, 620 becomes 500 and -30 becomes 0.
int Clamp(const CurrencyTemplate& currency, int64_t amount) {
    const int most = currency.max > 0 ? currency.max : std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp<int64_t>(amount, 0, most));
}

}  // namespace

int PlayerMonies::Get(uint32_t currencyId) const {
    for (const auto& [id, amount] : amountByCurrency_) {
        if (id == currencyId) return amount;
    }
    return 0;
}

int PlayerMonies::Get(const CurrencyTemplate* currency) const {
    return currency ? Get(currency->id) : 0;
}

// Both errors are thrown before anything is stored, so the old balance survives them. Null is
// ignored.
void PlayerMonies::Set(const CurrencyTemplate* currency, int64_t amount) {
    if (!currency) return;
    if (currency->idLabel == kGearXp) throw Error("Can't give gear XP to player.");
    const int balance = Clamp(*currency, amount);
    if (currency->idLabel == LEVEL_CURRENCY) {
        const size_t levels = Profile().ConfigCache().PlayerLevels().size();
        // The balance of this currency is the level itself, so it may not exceed the number of
        // levels in the data.
        if (balance > static_cast<int>(levels)) {
            throw Error("Trying to set past max player level. " + std::to_string(amount) + " VS " +
                        std::to_string(levels));
        }
    }
    const int before = Get(currency);
    // Adding to a full currency ends here too: what the limit cuts off causes no event.
    if (balance == before) return;
    Store(currency->id, balance);
    if (currency == TrophiesCurrency()) {
        Profile().Stats.SetIfMore(PlayerStatKey::HighestTrophies, FixedNumber::FromInt(balance));
    }
    Profile().MarkDirty();
    // Comes last, so that a listener who asks for the balance gets the new one.
    Changed.Dispatch(*currency, balance, before);
}

void PlayerMonies::Store(uint32_t currencyId, int amount) {
    for (auto& [id, balance] : amountByCurrency_) {
        if (id != currencyId) continue;
        balance = amount;
        return;
    }
    amountByCurrency_.emplace_back(currencyId, amount);
}

// An unknown id is an error here, whereas the overload for a currency quietly ignores null.
void PlayerMonies::Set(uint32_t currencyId, int64_t amount) {
    const CurrencyTemplate* currency = Profile().Config().GetCurrencyById(currencyId);
    if (!currency) throw Error("Currency id does not exist: " + std::to_string(currencyId));
    Set(currency, amount);
}

// The amount is 64 bits wide, so the sum cannot overflow int before Set limits it.
void PlayerMonies::Add(const CurrencyTemplate* currency, int64_t amount) {
    if (currency && amount != 0) Set(currency, Get(currency) + amount);
}

void PlayerMonies::Add(const Money* money) {
    if (money) Add(money->currency(), money->amount);
}

void PlayerMonies::Add(const List<Box<Money>>& monies) {
    for (const auto& money : monies) Add(money.Get());
}

// Does not ask CanAfford: taking 50 from a balance of 30 leaves 0, without an error. The amount is
// widened before its sign changes, as the lowest int has no positive counterpart.
void PlayerMonies::Deduct(const Money* money) {
    if (Exists(money)) Add(money->currency(), -int64_t{money->amount});
}

bool PlayerMonies::CanAfford(const Money* cost) const {
    return !Exists(cost) || Get(cost->currency()) >= cost->amount;
}

// The whole amount must fit, since Set would cut off the rest. With a maximum of 100 and a balance
// of 80, 20 fits and 21 does not.
bool PlayerMonies::CanBuyCurrency(const CurrencyTemplate& currency, int64_t amount) const {
    return currency.max < 1 || currency.max >= Get(&currency) + amount;
}

int PlayerMonies::GetPremiumConversion(const CurrencyTemplate& currency, int amount) const {
    return ConvertPrice(currency.premiumConversion, amount);
}

// All conditions are checked before either balance changes, so a failed conversion costs nothing.
// Checking the room as well keeps the player from paying for an amount that Set would cut.
void PlayerMonies::ConvertFromPremium(const CurrencyTemplate* currency, int amount) {
    if (!currency || amount < 1) return;
    if (currency->premiumConversion.empty()) {
        throw Error("Can't convert " + std::to_string(currency->id) +
                    " from premium, call this via BuyingHelper.CanAffordOrShowDialog instead.");
    }
    const int price = GetPremiumConversion(*currency, amount);
    if (Get(PremiumCurrency()) < price || !CanBuyCurrency(*currency, amount)) {
        throw Error(
            "Can't afford premium conversion, call this via BuyingHelper.CanAffordOrShowDialog "
            "instead.");
    }
    Add(PremiumCurrency(), -int64_t{price});
    Add(currency, amount);
    Profile().AnalyticalEvent.Dispatch(
        AnalyticEvent("ig.purchase")
            .AddToAttribute("ig_item", currency->idLabel)
            .AddToAttribute("ig_item_group", "currency")
            .AddToAttribute("ig_item_quantity", amount)
            .AddToAttribute("ig_currency_type_spend",
                            PremiumCurrency() ? PremiumCurrency()->idLabel : "")
            .AddToAttribute("ig_currency_quantity_spend", price));
}

const CurrencyTemplate* PlayerMonies::TrophiesCurrency() const {
    const auto& meta = Profile().Config().metaConfig;
    return meta ? meta->trophiesCurrency() : nullptr;
}

const CurrencyTemplate* PlayerMonies::PremiumCurrency() const {
    const auto& meta = Profile().Config().metaConfig;
    return meta ? meta->premiumCurrency() : nullptr;
}

void PlayerMonies::SetTrophies(int64_t trophies) {
    Set(TrophiesCurrency(), trophies);
}

// Pays out the trophies for a match and returns the scaled rating change, which is a separate
// figure from the amount paid. The result is 0, and nothing is paid, when the user has no team,
// the level awards no trophies or the data needed is not there.
int PlayerMonies::RewardTrophies(const WorldResult& result, RewardingGroup& group,
                                 const ValueModifiers* modifiers) {
    const LevelSettingsTemplate* settings = result.Level ? result.Level->levelSettings() : nullptr;
    const TrophyDivision* division = Profile().Arenas.TrophiesDivision();
    const auto& matchmaking = Profile().Config().matchmakingConfig;
    if (result.UserTeam == 0 || !settings || !settings->awardTrophies || !division ||
        !TrophiesCurrency() || !matchmaking) {
        return 0;
    }
    // The trophies of others are what they say themselves, which could spoil it for their team. So
    // nobody counts as further away than whom the search may have found.
    const RatingWindow found = GetRatingWindow(*matchmaking, division, Trophies());
    const int rating =
        CalcSkillRatingTransfer(result, *matchmaking, Trophies(), [&](const WorldPlayerTO& player) {
            // If the window goes from 900 to 1100, a player who claims 5000 counts as 1100 and one
            // who claims 100 as 900.
            return std::clamp(player.trophies, found.lowest, found.highest);
        });
    // No winning team is passed on as no value, so that a match without a winner is not taken for
    // a defeat.
    const std::optional<bool> won =
        result.WonTeam == 0 ? std::nullopt : std::optional(result.UserWon());
    // Taken before the reward is paid, because Trophies() reads the current balance. With 1000
    // trophies and a new rating of 1016 the change is 16.
    const int change = rating - Trophies();
    Money award;
    award.SetCurrency(TrophiesCurrency());
    award.amount = GetTrophiesForRatingChange(*division, change, won);
    RewardsSystem::RewardMoney(award, modifiers, group);
    return ScaleRatingChange(*division, change, won);
}

// Reports currencies marked for analytics. An idLabel of Gold gives the attribute ig_gold_balance.
void PlayerMonies::PopulateCurrencyParams(AnalyticEvent& event) const {
    for (const auto& [id, amount] : amountByCurrency_) {
        const CurrencyTemplate* currency = Profile().Config().GetCurrencyById(id);
        if (!currency || !currency->analytics) continue;
        event.AddToAttribute("ig_" + Lower(currency->idLabel) + "_balance", amount);
    }
}

// Without monies in the profile the present balances stay. An entry without a currency id is
// skipped, and of two entries with one id the later wins, as Store overwrites. A balance above the
// currency's maximum is cut to it.
void PlayerMonies::PopulateFromTO(const PlayerProfileTO& profileTO) {
    if (!profileTO.monies) return;
    amountByCurrency_.clear();
    for (const auto& money : profileTO.monies->monies) {
        if (!money || !money->currency_id) continue;
        // Currencies that the game's data does not know are kept, and wait for data that does.
        const CurrencyTemplate* currency = money->currency();
        Store(*money->currency_id, currency ? Clamp(*currency, money->amount) : money->amount);
    }
}

// The list is built anew, zero balances included. Writing the bare id also carries over currencies
// for which there is no template.
void PlayerMonies::PopulateToTO(PlayerProfileTO& profileTO) const {
    auto& monies = profileTO.monies.Make().monies;
    monies.clear();
    for (const auto& [id, amount] : amountByCurrency_) {
        Money money;
        money.currency_id = id;
        money.amount = amount;
        monies.emplace_back(std::move(money));
    }
}

}  // namespace grindle
