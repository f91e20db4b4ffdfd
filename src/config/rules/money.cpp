/*
 * Tells whether a cost or reward comes to anything and writes amounts out as text, with missing
 * records, zero amounts and list places past the end all counting as nothing.
 */
#include "config/rules/money.h"

namespace grindle {

bool Exists(const Money* money) {
    return money && money->amount != 0 && money->currency();
}

bool Exists(const List<Box<Money>>& monies, size_t index) {
    return index < monies.size() && Exists(monies[index].Get());
}

bool Exists(const HeroXPReward* reward) {
    return reward && reward->xpToGive != 0 && reward->hero();
}

std::string ToString(const CurrencyTemplate& currency, int amount) {
    return std::to_string(amount) + " " + currency.name;
}

std::string ToFriendlyString(const Money& money) {
    const CurrencyTemplate* currency = money.currency();
    return currency ? ToString(*currency, money.amount) : "";
}

}  // namespace grindle
