#pragma once

#include <optional>
#include <string_view>
#include <utility>

#include "foundation/pools/block_store.h"
#include "foundation/signals/signal.h"
#include "meta/profile/player_component.h"

namespace grindle {

class AnalyticEvent;
class ValueModifiers;
class WorldResult;
struct CurrencyTemplate;
struct Money;

// How much the player has of each currency. Trophies and his level are currencies, too. A balance
// stays between 0 and the ceiling of its currency.
class PlayerMonies : public IPlayerComponent {
  public:
    static constexpr std::string_view LEVEL_CURRENCY = "playerLevel";

    // Tells the currency, its new balance and the one before.
    Signal<const CurrencyTemplate&, int, int> Changed;

    int Get(uint32_t currencyId) const;
    int Get(const CurrencyTemplate* currency) const;
    int Get(std::optional<uint32_t> currencyId) const { return currencyId ? Get(*currencyId) : 0; }

    // Sets a balance; throws for a currency that no player can hold.
    void Set(const CurrencyTemplate* currency, int64_t amount);
    void Set(uint32_t currencyId, int64_t amount);
    // Adds an amount; a negative one is taken away, as far as there is any.
    void Add(const CurrencyTemplate* currency, int64_t amount);
    void Add(const Money* money);
    void Add(const List<Box<Money>>& monies);
    void Deduct(const Money* money);

    bool CanAfford(const Money* cost) const;
    // Whether that much more fits below the ceiling.
    bool CanBuyCurrency(const CurrencyTemplate& currency, int64_t amount) const;
    // What the amount costs in premium currency.
    int GetPremiumConversion(const CurrencyTemplate& currency, int amount) const;
    // Buys an amount for premium currency. Throws when that cannot be; ask BuyingHelper.
    void ConvertFromPremium(const CurrencyTemplate* currency, int amount);

    const CurrencyTemplate* TrophiesCurrency() const;
    const CurrencyTemplate* PremiumCurrency() const;
    int Trophies() const { return Get(TrophiesCurrency()); }
    void SetTrophies(int64_t trophies);
    // Pays what the result of a match is worth. Returns the change before the least award and the
    // modifiers.
    int RewardTrophies(const WorldResult& result, RewardingGroup& group,
                       const ValueModifiers* modifiers);

    void PopulateCurrencyParams(AnalyticEvent& event) const;

    void PopulateFromTO(const PlayerProfileTO& profileTO) override;
    void PopulateToTO(PlayerProfileTO& profileTO) const override;

  private:
    void Store(uint32_t currencyId, int amount);

    // Balances by the id of the currency, in the order in which they came.
    List<std::pair<uint32_t, int>> amountByCurrency_;
};

}  // namespace grindle
