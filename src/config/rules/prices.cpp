#include "config/rules/prices.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

#include "foundation/core/errors.h"
#include "foundation/math/rounding.h"

namespace grindle {
namespace {

// 1250 becomes 1300, 57.5 becomes 58.
int RoundToTwoDigits(double value) {
    const double digits = std::floor(std::log10(value)) + 1;
    const double unit = std::pow(10.0, std::max(digits - 2, 0.0));
    const double rounded = std::floor(value / unit + 0.5) * unit;
    return static_cast<int>(std::min<double>(rounded, std::numeric_limits<int>::max()));
}

}  // namespace

int ConvertPrice(const List<Box<CurrencyConversionLookup>>& table, int amount) {
    if (amount < 1) return 0;
    std::vector<const CurrencyConversionLookup*> segments;
    for (const auto& segment : table) {
        if (segment) segments.push_back(segment.Get());
    }
    if (segments.empty()) throw ArgumentError("Empty CurrencyConversionLookup list.");
    std::ranges::stable_sort(segments, {}, &CurrencyConversionLookup::from);
    float price = 1;
    for (size_t i = 0; i < segments.size() && segments[i]->from < amount; ++i) {
        const int end = i + 1 < segments.size() ? std::min(segments[i + 1]->from, amount) : amount;
        price += segments[i]->multiplier * static_cast<float>(int64_t{end} - segments[i]->from);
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
        price *= config->costMultiplier * (static_cast<float>(timesBought) + 1);
    }
    return RoundToInt(price);
}

int64_t GetRotationStart(const ShopCardRotationsConfig* config, int64_t earlierMsecs,
                         int64_t serverMsecs) {
    const int64_t cycle = config ? config->cycleDurationMsecs : 0;
    if (cycle <= 0 || serverMsecs <= earlierMsecs + cycle) return earlierMsecs;
    return serverMsecs - (serverMsecs - earlierMsecs) % cycle;
}

}  // namespace grindle
