/*
 * Checks when money counts as there and how it is written out; both need the root, through which
 * the id finds its currency.
 */
#include "config/rules/money.h"

#include <gtest/gtest.h>

#include "support/loaded_config.h"
#include "support/record.h"

namespace grindle {
namespace {

TEST(Money, IsThereWhenItsCurrencyAndAmountAre) {
    GameConfig config;
    config.currencies = {With<CurrencyTemplate>([](auto& currency) {
        currency.id = 1;
        currency.name = "Gold";
    })};
    LoadedConfig loaded(config);
    const auto money = [&](uint32_t currency, int amount) {
        return With<Money>([&](auto& made) {
            made.SetRoot(loaded.Root());
            made.currency_id = currency;
            made.amount = amount;
        });
    };
    // A negative amount exists, but zero, an unknown currency and a null entry do not. The loop
    // runs on to indexes 4 and 5, behind the end of the list.
    const List<Box<Money>> monies{money(1, -5), money(1, 0), money(9, 5), nullptr};
    for (size_t i = 0; i < 6; ++i) EXPECT_EQ(Exists(monies, i), i == 0) << i;
    EXPECT_EQ(ToFriendlyString(money(1, 250)), "250 Gold");
    EXPECT_EQ(ToFriendlyString(money(9, 250)), "");
}

}  // namespace
}  // namespace grindle
