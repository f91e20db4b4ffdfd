/*
 * Works out prices as whole numbers. The amount form of ConvertPrice steps through the segments
 * with FindNext, adds up what each contributes and rounds the sum once at the end; the time form
 * only turns its argument into seconds first. The rotation functions share nothing with these and
 * depend on their arguments alone.
 */
#include "config/rules/prices.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "foundation/core/errors.h"
#include "foundation/math/rounding.h"

namespace grindle {
namespace {

// A price of 1250 becomes 1300, one of 57.5 becomes 58.
int RoundToTwoDigits(double value) {
    // The logarithm needs a value above 0, which the caller makes sure of.
    const double digits = std::floor(std::log10(value)) + 1;
    const double unit = std::pow(10.0, std::max(digits - 2, 0.0));
    const double rounded = std::floor(value / unit + 0.5) * unit;
    return static_cast<int>(std::min<double>(rounded, std::numeric_limits<int>::max()));
}

// The segment of a price table that starts next after an amount. The table may have any order, and
// is asked in every frame, so it is neither sorted nor copied.
const CurrencyConversionLookup* FindNext(const List<Box<CurrencyConversionLookup>>& table,
                                         int64_t after) {
    const CurrencyConversionLookup* next = nullptr;
    for (const auto& segment : table) {
        // Of segments with the same start the last one listed wins. The strict test against
        // `after` then skips the others, so a caller's loop moves on each time.
        if (segment && segment->from > after && (!next || segment->from <= next->from)) {
            next = segment.Get();
        }
    }
    return next;
}

}  // namespace

int ConvertPrice(const List<Box<CurrencyConversionLookup>>& table, int amount) {
    if (amount < 1) return 0;
    const auto* segment = FindNext(table, std::numeric_limits<int64_t>::min());
    if (!segment) throw ArgumentError("Empty CurrencyConversionLookup list.");
    float price = 1;
    // With 0.5 from 0 and 0.25 from 100, an amount of 150 costs 1 + 50 + 12.5 = 63.5, rounded to
    // 64. Units below the first segment's start add nothing.
    while (segment && segment->from < amount) {
        const auto* next = FindNext(table, segment->from);
        const int end = next ? std::min(next->from, amount) : amount;
        price += segment->multiplier * static_cast<float>(int64_t{end} - segment->from);
        segment = next;
    }
    return price > 0 ? RoundToTwoDigits(price) : 0;
}

int ConvertPrice(const List<Box<CurrencyConversionLookup>>& table, std::chrono::milliseconds time) {
    const int64_t seconds = time / std::chrono::seconds(1);
    return ConvertPrice(
        table, static_cast<int>(std::clamp<int64_t>(seconds, 0, std::numeric_limits<int>::max())));
}

int GetRotationPrice(const ShopCardRotationsConfig* config, int basePrice, int timesBought) {
    if (!config) return basePrice;
    if (config->maxPurchases >= 1 && timesBought >= config->maxPurchases) return 0;
    auto price = static_cast<float>(basePrice);
    if (config->costMultiplier > 0 && timesBought >= 1) {
        // The first purchase costs the base price. At a base of 100 and a multiplier of 0.5, the
        // third costs 100 * 0.5 * 3 = 150.
        price *= config->costMultiplier * (static_cast<float>(timesBought) + 1);
    }
    return RoundToInt(price);
}

int64_t GetRotationStart(const ShopCardRotationsConfig* config, int64_t earlierMsecs,
                         int64_t serverMsecs) {
    const int64_t cycle = config ? config->cycleDurationMsecs : 0;
    earlierMsecs = std::max<int64_t>(earlierMsecs, 0);
    if (cycle <= 0 || serverMsecs <= earlierMsecs + cycle) return earlierMsecs;
    // Takes off the part of the cycle already run: from 1000 with a cycle of 300, the time 2000
    // gives 2000 - 100 = 1900.
    return serverMsecs - (serverMsecs - earlierMsecs) % cycle;
}

}  // namespace grindle
