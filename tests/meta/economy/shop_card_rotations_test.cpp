/*
 * Buys cards from the daily offers of the shop and checks their prices, what is on offer, and when
 * the offers change. The fixture's two shop items differ in their ids, and FindRotationTo gives
 * the current offer for each. A purchase is made in two steps, BuyCard and then TryPurchase, so
 * the offer can change in between. Time is moved with session.Pass or the test clock.
 */
#include "meta/economy/player_shop_card_rotations.h"

#include <gtest/gtest.h>

#include "config/meta/shop.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

struct ShopTest : testing::Test {
    ShopTest() {
        session.Start();
        first.id = "first";
        second.id = "second";
    }
    PlayerShopCardRotations& shop() { return session.Profile().ShopCardRotations; }
    bool Buy() {
        // The offer is looked up anew each time, so the purchase carries the price of the next
        // copy.
        return TryPurchase(session.Profile(), shop().BuyCard(shop().FindRotationTo(first))) !=
               nullptr;
    }
    TestSession session;
    CardRotationShopItemTemplate first, second;
};

TEST_F(ShopTest, EachCopyIsDearerUntilTheCardIsSoldOut) {
    session.Profile().Monies.Set(1u, 1000);
    for (const int price : {15, 45, 68}) {
        EXPECT_EQ(shop().GetCostAmountToBuy(shop().FindRotationTo(first)), price);
        EXPECT_TRUE(Buy());
    }
    // A card that is sold out costs 0, and the purchase must still be refused instead of handing
    // it out for nothing.
    EXPECT_EQ(shop().GetCostAmountToBuy(shop().FindRotationTo(first)), 0);
    EXPECT_FALSE(Buy());
    EXPECT_EQ(session.Profile().Monies.Get(1u), 1000 - 128);
    // One card from the start and three bought for 15 + 45 + 68 = 128 gold.
    EXPECT_EQ(session.Profile().CharacterCards.FindCardTo(&session.Card(1))->numCards, 4);
}

TEST_F(ShopTest, OffersAreDifferentForHeroesThatThePlayerHasAndOutliveARestart) {
    EXPECT_EQ(shop().FindRotationTo(first).card(), &session.Card(1));
    EXPECT_EQ(shop().FindRotationTo(second).card(), nullptr) << "Harp needs the next division";
    session.User().Save();
    // The trophies open the next division, but offers already made stay until the rotation ends,
    // even through a restart. After 25 hours both items have new offers, and they differ.
    session.Profile().Monies.SetTrophies(100);
    session.User().Save();
    session.Start();
    EXPECT_EQ(shop().FindRotationTo(first).card(), &session.Card(1));
    EXPECT_EQ(shop().FindRotationTo(second).card(), nullptr);
    session.Pass(std::chrono::hours(25));
    EXPECT_NE(shop().FindRotationTo(first).card(), shop().FindRotationTo(second).card());
    EXPECT_NE(shop().FindRotationTo(second).card(), nullptr);
}

TEST_F(ShopTest, ALatePurchaseIsOfWhatWasShownOrOfNothing) {
    const Purchase purchase = shop().BuyCard(shop().FindRotationTo(first));
    EXPECT_TRUE(TryPurchase(session.Profile(), purchase));
    // The purchase holds the price of the first copy, 15, while the next one costs 45.
    EXPECT_FALSE(TryPurchase(session.Profile(), purchase)) << "the next copy costs more";
    const Purchase late = shop().BuyCard(shop().FindRotationTo(first));
    session.Pass(std::chrono::hours(25));
    // The rotation changed between the two steps, so the old offer is void.
    EXPECT_FALSE(TryPurchase(session.Profile(), late));
}

TEST_F(ShopTest, AClockThatWasAheadDoesNotStopTheChanges) {
    shop().FindRotationTo(first);
    session.User().Save();
    // The save now lies 1000 hours in the future. Counting from it would hold the offers for
    // weeks, so the wait must stay within one rotation of 24 hours.
    session.clock.setAhead -= std::chrono::hours(1000);
    session.Start();
    EXPECT_LE(shop().TimeLeftToNextRotation(), std::chrono::hours(24));
}

}  // namespace
}  // namespace grindle
