#pragma once

#include <chrono>

#include "config/meta/cards.h"
#include "config/meta/levelling.h"
#include "config/meta/shop.h"

namespace grindle {

// What an amount of something costs in another currency. The table gives the price of each unit
// from an amount on; prices are rounded to two digits and never below 1.
int ConvertPrice(const List<Box<CurrencyConversionLookup>>& table, int amount);
// What it costs not to wait for so long; the table counts in seconds.
int ConvertPrice(const List<Box<CurrencyConversionLookup>>& table, std::chrono::milliseconds time);

// The price of a card on offer that was bought so often already; 0 when it is sold out.
int GetRotationPrice(const ShopCardRotationsConfig* config, int basePrice, int timesBought);
// When the cards on offer were last changed, given any earlier change. Changes are whole cycles
// apart; without a cycle the cards stay.
int64_t GetRotationStart(const ShopCardRotationsConfig* config, int64_t earlierMsecs,
                         int64_t serverMsecs);

}  // namespace grindle
