/*
 * Works through the prices of the shop: amounts converted by a table of segments, cards that grow
 * dearer with each purchase, and the moment at which a rotation began.
 */
#include "config/rules/prices.h"

#include <gtest/gtest.h>

#include "foundation/core/errors.h"
#include "support/record.h"

namespace grindle {
namespace {

List<Box<CurrencyConversionLookup>> Table(std::vector<std::pair<int, float>> segments) {
    List<Box<CurrencyConversionLookup>> table;
    for (const auto& [from, multiplier] : segments) {
        CurrencyConversionLookup segment;
        segment.from = from;
        segment.multiplier = multiplier;
        table.push_back(segment);
    }
    return table;
}

TEST(Prices, ConvertAmountsSegmentBySegment) {
    const auto table = Table({{60, 0.1f}, {0, 0.5f}});
    // One is added to the sum of the segments: for 100, the first 60 cost 30 and the other 40 cost
    // 4, which makes 35. Nothing or less than nothing is free.
    for (const auto& [amount, price] : {std::pair{0, 0}, {-5, 0}, {1, 2}, {30, 16}, {100, 35}}) {
        EXPECT_EQ(ConvertPrice(table, amount), price) << amount;
    }
    EXPECT_EQ(ConvertPrice(Table({{50, 9}}), 20), 1);
    EXPECT_EQ(ConvertPrice(Table({{0, 1}}), 4000), 4000);
    // Large prices are rounded to hundreds: 1249 and the added one make 1250, which becomes 1300.
    EXPECT_EQ(ConvertPrice(Table({{0, 1}}), 1249), 1300);
    EXPECT_EQ(ConvertPrice(Table({{0, 1}}), std::chrono::milliseconds(59999)), 60);
    EXPECT_THROW(ConvertPrice({}, 1), ArgumentError);
}

TEST(Prices, OfCardsOnOfferGrowUntilTheyAreSoldOut) {
    EXPECT_EQ(GetRotationPrice(nullptr, 100, 5), 100);
    ShopCardRotationsConfig config;
    EXPECT_EQ(GetRotationPrice(&config, 100, 5), 100);
    config.costMultiplier = 1.5f;
    EXPECT_EQ(GetRotationPrice(&config, 100, 0), 100);
    // After the first purchase the price is 100 * 1.5 * (2 + 1) = 450; before it, the multiplier
    // does not count.
    EXPECT_EQ(GetRotationPrice(&config, 100, 2), 450);
    config.maxPurchases = 2;
    EXPECT_EQ(GetRotationPrice(&config, 100, 2), 0);
    config = {};
    config.costMultiplier = 0.5f;
    EXPECT_EQ(GetRotationPrice(&config, 15, 2), 22);  // 22.5
}

TEST(Prices, AreMadeAnewWithEachRotation) {
    ShopCardRotationsConfig config;
    EXPECT_EQ(GetRotationStart(&config, 5000, 9999), 5000);
    config.cycleDurationMsecs = 1000;
    // Cycles of 1000 run from 5000, and the last moment of a cycle still belongs to it: 6000 gives
    // 5000, and 6001 gives 6000. A time before the start gives the start.
    for (const auto& [now, start] :
         {std::pair{5999, 5000}, {6000, 5000}, {6001, 6000}, {7500, 7000}, {4000, 5000}}) {
        EXPECT_EQ(GetRotationStart(&config, 5000, now), start) << now;
    }
}

}  // namespace
}  // namespace grindle
