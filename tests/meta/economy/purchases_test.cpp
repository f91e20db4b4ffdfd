/*
 * Checks what a player can buy, sell, place and start, and that a refused purchase leaves no
 * trace. Most tests pass a Purchase to the fixture's Buy, which runs TryPurchase and compares the
 * whole profile before and after. The tests at the end go through session.Buying() instead, which
 * talks to the player, may offer gems for what is missing, and reports through a callback. Content
 * is added first and followed by a new Start, and references into the profile are taken only after
 * that.
 */
#include <gtest/gtest.h>

#include "config/meta/gacha.h"
#include "config/meta/gear_levels.h"
#include "config/root/settings.h"
#include "meta/economy/player_boosters.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_inventory.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_level.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

using Texts = std::vector<std::string>;

struct PurchasesTest : testing::Test {
    PurchasesTest() { session.Start(); }
    const GemTemplate& Gem(const char* id) { return *profile().Config().GetGearGemById(id); }
    // Looked up at each call, so that it stays right after a test has started the session again.
    PlayerProfile& profile() { return session.Profile(); }
    int Gold() { return profile().Monies.Get(1u); }
    int Gems() { return profile().Monies.Get(2u); }
    // Buys something; returns whether it worked. A refused purchase must not change anything.
    bool Buy(const Purchase& purchase) {
        const PlayerProfileTO before = profile().PopulateToTO();
        const bool bought = TryPurchase(profile(), purchase) != nullptr;
        // This works both ways: a refusal must leave the profile equal, and a success must have
        // changed something, so a purchase without any effect would fail here too.
        EXPECT_EQ(bought, !Equal(profile().PopulateToTO(), before));
        return bought;
    }
    TestSession session;
};

TEST_F(PurchasesTest, ACardRisesForCopiesAndMoney) {
    PlayerCharacterCards& cards = profile().CharacterCards;
    const CharacterCardTemplate& bow = session.Card(1);
    EXPECT_FALSE(Buy(cards.Upgrade(bow))) << "one copy of four";
    // The one copy at the start and these four make five. The upgrade uses up four, which leaves
    // the single copy expected below.
    cards.Add(&bow, 4);
    EXPECT_EQ(cards.GetRoosterCount(nullptr), 1);
    profile().Monies.Set(1u, 59);
    EXPECT_FALSE(Buy(cards.Upgrade(bow))) << "a coin short";
    profile().Monies.Set(1u, 60);
    // Kept in a variable so that the same purchase can be tried a second time after it has gone
    // through.
    const Purchase upgrade = cards.Upgrade(bow);
    EXPECT_TRUE(Buy(upgrade));
    EXPECT_EQ(Gold(), 0);
    EXPECT_EQ(cards.FindCardTo(&bow)->level, 2);
    EXPECT_EQ(cards.FindCardTo(&bow)->numCards, 1);
    EXPECT_EQ(profile().Record().heroes->heroes[0]->heroXPCap, 150);
    cards.Add(&bow, 20);
    profile().Monies.Set(1u, 500);
    // Copies and money would suffice now, so only the level that the purchase was made for can be
    // the reason to refuse. A fresh Upgrade for the next level succeeds.
    EXPECT_FALSE(Buy(upgrade)) << "that level is paid for";
    EXPECT_TRUE(Buy(cards.Upgrade(bow)));
    EXPECT_EQ(Gold(), 500) << "the top level is free";
    EXPECT_FALSE(Buy(cards.Upgrade(bow)));
    EXPECT_FALSE(Buy(cards.Upgrade(session.Card(3)))) << "not owned";
}

TEST_F(PurchasesTest, OneCardOfEachHeroIsSelected) {
    PlayerCharacterCards& cards = profile().CharacterCards;
    // Harp belongs to the hero who already has Bow, so nobody is unlocked. Axe brings a new hero
    // and is selected by itself.
    EXPECT_FALSE(cards.Add(&session.Card(2), 1)->HeroJustUnlocked);
    EXPECT_TRUE(cards.Add(&session.Card(3), 1)->HeroJustUnlocked);
    const auto selected = [&] {
        std::string names;
        for (const auto* card : cards.GetAllSelectedCards()) names += card->name + " ";
        return names;
    };
    EXPECT_EQ(selected(), "Bow Axe ");
    cards.SetCardSelected(session.Card(2));
    EXPECT_EQ(selected(), "Harp Axe ");
    // Writes a state into the record that SetCardSelected would not leave behind: three selected
    // cards for two heroes. Loading has to bring it back to one for each hero.
    for (auto& card : profile().Record().cards->cards) card->selected = true;
    session.User().Save();
    session.Start();
    EXPECT_EQ(session.Profile().CharacterCards.GetAllSelectedCards().size(), 2u);
}

TEST_F(PurchasesTest, ARunePaysOncePlacedAndIsNeverInTwoPlaces) {
    PlayerInventory& inventory = profile().Inventory;
    const GemSocketTemplate& round = *profile().Config().GetGemSocketById(1);
    const GemSocketTemplate& square = *profile().Config().GetGemSocketById(2);
    EXPECT_TRUE(Buy(inventory.Buy(Gem("rune"), 0)));
    EXPECT_TRUE(Buy(inventory.Buy(Gem("rune"), 0)));
    EXPECT_FALSE(Buy(inventory.Buy(Gem("rune"), 1))) << "no such price";
    // Two runes at 30 each were paid from 100; the refused price index cost nothing.
    EXPECT_EQ(Gold(), 40);
    EXPECT_EQ(inventory.GetStoredGem(&Gem("rune"))->count, 2u);
    EXPECT_FALSE(inventory.SetActiveGem(round, 0, Gem("rune"))) << "the player is too young";
    EXPECT_EQ(inventory.GetGemRoosterCount(), 0);
    RewardingGroup rewards(profile());
    // This experience is what lets the rune be placed: the same call on the round socket fails
    // before it and succeeds after it.
    profile().Heroes.AddHeroXP(session.Hero(1), 100, rewards);
    EXPECT_EQ(inventory.GetGemRoosterCount(), 1);
    // The rune is allowed by now, so this refusal is due to the socket, which takes another kind.
    EXPECT_FALSE(inventory.SetActiveGem(square, 0, Gem("rune")));
    EXPECT_TRUE(inventory.SetActiveGem(round, 0, Gem("rune")));
    // Placing takes the rune out of the store, 2 to 1, so that it cannot be sold or placed a
    // second time while it is in use.
    EXPECT_EQ(inventory.GetStoredGem(&Gem("rune"))->count, 1u);
    EXPECT_EQ(profile().CreateWorldPlayerTO().modifiers.size(), 1u);
    inventory.Add(Gem("gift"));
    EXPECT_TRUE(inventory.SetActiveGem(round, 0, Gem("gift"))) << "the old one goes back";
    EXPECT_EQ(inventory.GetStoredGem(&Gem("rune"))->count, 2u);
    EXPECT_FALSE(inventory.SetActiveGem(round, 0, Gem("perk"))) << "that is no rune";
}

TEST_F(PurchasesTest, RunesAreSoldOnlyForMoneyAndPerksBoughtOnlyOnce) {
    PlayerInventory& inventory = profile().Inventory;
    inventory.Add(Gem("rune"));
    inventory.Add(Gem("gift"));
    EXPECT_TRUE(inventory.Sell(Gem("rune")));
    EXPECT_EQ(Gold(), 110);
    // Selling what is not in store throws, while a gem that has no selling price gives false and
    // stays where it is. Callers have to tell the two cases apart.
    EXPECT_THROW(inventory.Sell(Gem("rune")), Error);
    EXPECT_FALSE(inventory.Sell(Gem("gift")));
    EXPECT_NE(inventory.GetStoredGem(&Gem("gift")), nullptr);
    EXPECT_TRUE(Buy(inventory.BuyPerk(Gem("perk"), 0)));
    EXPECT_FALSE(Buy(inventory.BuyPerk(Gem("perk"), 0)));
    // 100 at the start, 10 for the rune and 50 paid once for the perk.
    EXPECT_EQ(Gold(), 60);
}

TEST_F(PurchasesTest, BoostersWaitAndThenRunForBattlesOrForATime) {
    auto& boosters = session.content.boosters;
    boosters.emplace_back(TesselJson::Deserialize<BoosterTemplate>(
        R"({"id": "battles", "stackKey": "x", "battlesCount": 2, "prices": [{"currency_id": 1, "amount": 10}]})"));
    boosters.emplace_back(TesselJson::Deserialize<BoosterTemplate>(
        R"({"id": "hour", "stackKey": "x", "lifeTimeMs": 3600000, "modifiers": [{"tag_id": 1}]})"));
    session.Start();
    PlayerBoosters& owned = profile().Boosters;
    const auto* battles = profile().Config().GetBoosterById("battles");
    const auto* hour = profile().Config().GetBoosterById("hour");
    // Nothing is owned yet, and starting must fail with null instead of taking from an empty
    // store.
    EXPECT_EQ(owned.StartBooster(*battles), nullptr);
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(Buy(owned.Buy(*battles, 0)));
    EXPECT_FALSE(Buy(owned.Buy(*hour, 0))) << "not for sale";
    owned.Add(*hour);
    EXPECT_EQ(owned.GetRoosterCount(), 1) << "they do not add up";
    EXPECT_NE(owned.StartBooster(*battles), nullptr);
    EXPECT_NE(owned.StartBooster(*hour), nullptr);
    EXPECT_EQ(owned.StartBooster(*battles), nullptr) << "two run already";
    // Three of one kind and one of the other were owned, and one of each was started, which leaves
    // two.
    EXPECT_EQ(owned.StoredBoosters().size(), 2u);
    const WorldPlayerTO player = profile().CreateWorldPlayerTO();
    // Only "hour" has a modifier, yet both boosters are listed by id for the match.
    EXPECT_EQ(player.modifiers.size(), 1u);
    EXPECT_EQ(player.boosters_id, (List<std::string>{"battles", "hour"}));
    // Exactly the lifetime of 3600000 ms, so the limit itself already counts as over. The booster
    // for battles does not age with time.
    session.Pass(std::chrono::hours(1));
    EXPECT_EQ(owned.FindActiveBoosters().size(), 1u);
    // With a battlesCount of 2 the first battle leaves it running and the second ends it, which
    // frees a place for the next start.
    owned.IncrementBattleCount();
    EXPECT_EQ(owned.FindActiveBoosters().size(), 1u);
    owned.IncrementBattleCount();
    EXPECT_EQ(owned.FindActiveBoosters().size(), 0u);
    EXPECT_NE(owned.StartBooster(*battles), nullptr);
}

// Boosters that are in store already wait until a card lets a hero go on.
TEST_F(PurchasesTest, MoreExperienceIsForSaleWhileAHeroCanLearn) {
    // The currency and the booster below share tag 1; that is how the booster is known to give
    // hero experience.
    session.content.currencies.emplace_back(TesselJson::Deserialize<CurrencyTemplate>(
        R"({"id": 9, "idLabel": "heroXp", "modTag_id": 1})"));
    session.content.boosters.emplace_back(TesselJson::Deserialize<BoosterTemplate>(
        R"({"id": "study", "prices": [{"currency_id": 1, "amount": 10}], "modifiers": [{"tag_id": 1}]})"));
    session.Start();
    PlayerBoosters& owned = profile().Boosters;
    const BoosterTemplate& study = *profile().Config().GetBoosterById("study");
    const EntityTemplate& ada = *session.Card(1).entity();
    EXPECT_TRUE(Buy(owned.Buy(study, 0)));
    EXPECT_EQ(owned.GetRoosterCount(), 1);
    RewardingGroup ignored(profile());
    // Far more than the hero may hold, so he ends at his cap and more experience would be wasted
    // on him. The booster in store is kept but no longer counted.
    profile().Heroes.AddHeroXP(ada, 1000, ignored);
    EXPECT_FALSE(Buy(owned.Buy(study, 0)));
    EXPECT_EQ(owned.GetRoosterCount(), 0);
    // With room for 50 more the stored booster counts again, and the new one makes two.
    profile().Heroes.AddedHeroXpCap(ada, 50);
    EXPECT_TRUE(Buy(owned.Buy(study, 0)));
    EXPECT_EQ(owned.GetRoosterCount(), 2);
}

TEST_F(PurchasesTest, RunesAndBoostersThatTheGameHasLostForAWhileComeBack) {
    for (const char* booster : {R"({"id": "hour", "lifeTimeMs": 3600000})", R"({"id": "day"})"}) {
        session.content.boosters.emplace_back(TesselJson::Deserialize<BoosterTemplate>(booster));
    }
    session.Start();
    // Config and gems are looked up inside, since this is called both before and after the content
    // is exchanged.
    const auto place = [&](const char* gem) {
        const GemSocketTemplate& round = *profile().Config().GetGemSocketById(1);
        return profile().Inventory.SetActiveGem(round, 0, Gem(gem));
    };
    RewardingGroup rewards(profile());
    profile().Heroes.AddHeroXP(session.Hero(1), 100, rewards);
    profile().Inventory.Add(Gem("rune"));
    profile().Inventory.Add(Gem("gift"));
    EXPECT_TRUE(place("rune"));
    profile().Boosters.Add(*profile().Config().GetBoosterById("hour"));
    profile().Boosters.StartBooster(*profile().Config().GetBoosterById("hour"));
    session.User().Save();

    const GameConfig whole = session.content;
    // The first booster is "hour". It is running and the rune is placed at this moment, so the
    // saved profile now names two things that the game does not know.
    session.content.boosters.erase(session.content.boosters.begin());
    std::erase_if(session.content.gearGems, [](const auto& gem) { return gem->id == "rune"; });
    session.Start();
    // The unknown rune must not block its socket. When it returns it finds the place taken and has
    // to go into the store.
    EXPECT_TRUE(place("gift"));
    for (int i = 0; i < 2; ++i) {
        profile().Boosters.Add(*profile().Config().GetBoosterById("day"));
        // Both starts succeed because the unknown "hour" takes up none of the two places. Once it
        // is back, three would be running, and loading must cut them to two.
        EXPECT_TRUE(profile().Boosters.StartBooster(*profile().Config().GetBoosterById("day")));
    }
    session.User().Save();

    session.content.boosters = whole.boosters;
    session.content.gearGems = whole.gearGems;
    session.Start();
    EXPECT_TRUE(profile().Inventory.GetStoredGem(&Gem("rune")));
    const auto running = profile().Boosters.FindActiveBoosters();
    ASSERT_EQ(running.size(), 2u) << "no more than others can have, or nobody would let him in";
    EXPECT_EQ(running[0]->template_id, "hour");
}

struct BuyingTest : PurchasesTest {
    BuyingTest() {
        session.content.gachaBoxes.emplace_back(TesselJson::Deserialize<GachaBoxTemplate>(
            R"({"id": "box", "prices": [{"currency_id": 1, "amount": 150}, {"currency_id": 5, "amount": 10},
                                        {"currency_id": 2, "amount": 30}],
                "reward": {"monies": [{"currency_id": 1, "amount": 600}]}})"));
        session.Start();
        // BuyBox expects a clean user even after a refusal, so what Start and the setup left
        // unsaved has to be written first.
        session.User().Save();
    }
    bool BuyBox(int priceIndex) {
        // Stays empty until the callback has run. Should Buy return without an answer, value()
        // below throws instead of passing for a refusal.
        std::optional<bool> bought;
        const auto* box = profile().Config().GetGachaBoxeById("box");
        session.Buying().Buy(profile().Inventory.Buy(*box, priceIndex),
                             [&](const auto& rewards) { bought = rewards != nullptr; });
        EXPECT_EQ(session.User().Dirty(), false) << "saved before it is shown";
        return bought.value();
    }
};

TEST_F(BuyingTest, WhatIsMissingCanBeBoughtWithGems) {
    EXPECT_TRUE(BuyBox(0));
    EXPECT_EQ(session.ui.TakeList(), Texts{"50 Gold missing, for 6"});
    // 100 owned and 50 bought for 6 gems pay the 150, and the box then gives 600.
    EXPECT_EQ(Gold(), 600);
    EXPECT_EQ(Gems(), 14);
}

TEST_F(BuyingTest, GemsAreNotSpentOnWhatIsGone) {
    Money price;
    price.SetCurrency(&session.Currency(1u));
    price.amount = 150;
    Purchase purchase(&price, "thing", "things", [](RewardingGroup&) {});
    int timesAsked = 0;
    // The first question gets 1 < 2, true, and the second 2 < 2, false, so the offer ends between
    // the check and the payment.
    purchase.IsOffered = [&] { return ++timesAsked < 2; };  // sold while the dialog was open
    bool answered = false;
    session.Buying().Buy(purchase, [&](const auto& rewards) { answered = !rewards; });
    EXPECT_TRUE(answered);
    EXPECT_EQ(session.ui.TakeList().back(), "This offer has ended. You have paid nothing.");
    EXPECT_EQ(Gems(), 20);
}

TEST_F(BuyingTest, APlayerMaySayNoAndKeepsEverything) {
    session.ui.saysYes = false;
    EXPECT_FALSE(BuyBox(0));
    EXPECT_EQ(Gold(), 100);
    EXPECT_EQ(Gems(), 20);
}

TEST_F(BuyingTest, WhatStandsInTheWayIsTold) {
    // Tin is only reported as needed; unlike Gold, it is not offered for gems.
    EXPECT_FALSE(BuyBox(1));
    EXPECT_EQ(session.ui.TakeList(), Texts{"Need 10 Tin"});
    EXPECT_FALSE(BuyBox(2));
    EXPECT_EQ(session.ui.TakeList(), Texts{"10 Gems missing, for 0"});
    // 401 + 600 = 1001 is over the ceiling of 1000. The price of 150 is not taken off first,
    // although 851 would fit, so 400 is the most that a buyer of this box may hold.
    profile().Monies.Set(1u, 401);
    session.User().Save();
    EXPECT_FALSE(BuyBox(0));
    EXPECT_EQ(session.ui.TakeList(),
              Texts{"You can not purchase this item as it will go over the max Gold limit."});
    EXPECT_EQ(Gold(), 401);
}

}  // namespace
}  // namespace grindle
