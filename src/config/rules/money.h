#pragma once

#include <string>

#include "config/meta/levelling.h"
#include "config/meta/rewards.h"

namespace grindle {

// Whether there is anything to give or to pay. A negative amount is something, too.
bool Exists(const Money* money);
bool Exists(const List<Box<Money>>& monies, size_t index);
bool Exists(const HeroXPReward* reward);

// An amount with the currency's name, such as "250 Gold".
std::string ToString(const CurrencyTemplate& currency, int amount);
std::string ToFriendlyString(const Money& money);  // empty for an unknown currency

}  // namespace grindle
