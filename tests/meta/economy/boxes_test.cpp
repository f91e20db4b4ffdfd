/*
 * Opens boxes and compares what they give, both straight through GachaBoxesSystem and through the
 * slots where boxes wait to open. Tests add boxes and prizes to the content before the session
 * starts. Open adds up the steps of a rewarding group by name, and TimedBoxesTest goes on from
 * there with two slots already filled. The player begins with 100 gold and 20 gems.
 */
#include <gtest/gtest.h>

#include "config/root/settings.h"

#include "meta/economy/gacha_boxes_system.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/player_timed_gacha_boxes.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

struct BoxesTest : testing::Test {
    void AddBox(std::string_view json) {
        session.content.gachaBoxes.emplace_back(TesselJson::Deserialize<GachaBoxTemplate>(json));
    }
    void AddPrize(std::string_view json) {
        session.content.gachaPrizes.emplace_back(TesselJson::Deserialize<GachaPrizeTemplate>(json));
    }
    const GachaBoxTemplate& Box(const char* id) {
        return *session.Profile().Config().GetGachaBoxeById(id);
    }
    // Opens a box; returns what it gave, by card and by currency.
    std::map<std::string, int> Open(const char* id) {
        // The group gathers steps of several kinds. Those for cards and for money are added up
        // under the names of the card and the currency, the others are left out, and a name
        // missing from the map means that nothing of it was given.
        RewardingGroup rewards(session.Profile());
        GachaBoxesSystem::ClaimGachBox(Box(id), nullptr, rewards);
        std::map<std::string, int> given;
        for (const auto& step : rewards.RawSteps()) {
            if (const auto* card =
                    dynamic_cast<const RewardingCharacterCardGainedStep*>(step.get())) {
                given[card->Name] += card->CardCountGained;
            }
            if (const auto* money = dynamic_cast<const RewardingMoneyStep*>(step.get())) {
                given[money->Money.currency()->name] += money->Money.amount;
            }
        }
        return given;
    }
    int Gold() { return session.Profile().Monies.Get(1u); }
    TestSession session;
};

// Each of the two draws takes "one", since a weight of 0 is not drawn. It gives 1 gem and leads to
// "child", where "two" gives 10. That one leads back to its own set, which adds nothing more, so
// the sum is 2 * (1 + 10) = 22.
TEST_F(BoxesTest, PrizesComeByWeightAndFromSetsInsideSets) {
    AddPrize(R"({"id": "never", "gachaSetId": "set", "weight": 0,
                 "reward": {"monies": [{"currency_id": 5, "amount": 1}]}})");
    AddPrize(R"({"id": "one", "gachaSetId": "set", "weight": 1,
                 "reward": {"monies": [{"currency_id": 2, "amount": 1}]}, "childGachaSetId": "child"})");
    AddPrize(R"({"id": "two", "gachaSetId": "child", "weight": 1,
                 "reward": {"monies": [{"currency_id": 2, "amount": 10}]}, "childGachaSetId": "child"})");
    AddBox(R"({"id": "box", "outputSetsWithCounts": [{"setId": "set", "count": 2}]})");
    session.Start();
    EXPECT_EQ(Open("box"), (std::map<std::string, int>{{"Gems", 22}}))
        << "a set that leads to itself ends";
}

// Each opening gives 1 gem, so 8 gems mean that the nesting stops after eight boxes. A change to
// that depth changes this number.
TEST_F(BoxesTest, ABoxThatHoldsItselfEnds) {
    AddBox(R"({"id": "box", "reward": {"gachaBoxes_id": ["box"],
                                       "monies": [{"currency_id": 2, "amount": 1}]}})");
    session.Start();
    EXPECT_EQ(Open("box"), (std::map<std::string, int>{{"Gems", 8}}));
}

// Without trophies no Harp comes, even though the box asks for 3 rare cards: the division goes
// before the minimum. With 100 trophies exactly 3 come. A focus chance of 1 turns all 5 cards into
// Axe. Cards are drawn by chance, hence the twenty rounds.
TEST_F(BoxesTest, CardsComeByRarityUpToWhereThePlayerIs) {
    AddBox(R"({"id": "box", "cardsCount": 10, "cardsUsingUserDivision": true,
               "minCardCountPerRarity": [{"rarity_id": "rare", "count": 3}]})");
    AddBox(
        R"({"id": "his", "cardsCount": 10, "cardsUsingUserDivision": true, "onlyExistingCharacters": true})");
    AddBox(
        R"({"id": "focus", "cardsCount": 5, "cardsDivision_id": "low", "characterFocus_id": [2], "focusChance": 1})");
    session.Start();
    for (int i = 0; i < 20; ++i) {
        const auto low = Open("box");
        EXPECT_FALSE(low.contains("Harp"));
        session.Profile().Monies.SetTrophies(100);
        const auto high = Open("box");
        EXPECT_EQ(high.at("Harp"), 3);
        session.Profile().Monies.SetTrophies(0);
        EXPECT_EQ(Open("focus"), (std::map<std::string, int>{{"Axe", 5}}));
    }
    // The rounds above gave him other cards. After the wipe Bow is all he can draw from a box
    // limited to characters he has.
    session.User().DebugWipe();
    EXPECT_EQ(Open("his"), (std::map<std::string, int>{{"Bow", 10}}));
}

TEST_F(BoxesTest, ThePreviewTellsWhatABoxIsLikelyToHold) {
    AddBox(R"({"id": "box", "cardsCount": 18, "cardsDivision_id": "low",
               "reward": {"cards": [{"card_id": 2, "count": 2}]}})");
    AddBox(R"({"id": "high", "cardsCount": 20, "cardsDivision_id": "high"})");
    session.Start();
    GachaBoxesSystem::CardCounts counts;
    // The total of 20 is the 18 cards drawn and the 2 fixed ones of the reward.
    EXPECT_EQ(GachaBoxesSystem::GetCardRarityCounts(session.Profile(), Box("box"), counts), 20);
    EXPECT_EQ(counts.at(session.Card(2).leveling()->rarity()), 2) << "no other can be had";
    EXPECT_EQ(counts.at(session.Card(1).leveling()->rarity()), 20);
    // The call fills the map it is given. The first box left a 2 under the very rarity that is
    // checked next, so without clearing the check could pass on the old number.
    counts.clear();
    GachaBoxesSystem::GetCardRarityCounts(session.Profile(), Box("high"), counts);
    EXPECT_EQ(counts.at(session.Card(2).leveling()->rarity()), 2);
}

// The box goes into the content before Start, and the slots are filled after it, since they belong
// to the started profile.
struct TimedBoxesTest : BoxesTest {
    TimedBoxesTest() {
        AddBox(R"({"id": "hour", "openDurationMsecs": 3600000,
                   "reward": {"monies": [{"currency_id": 1, "amount": 50}]}})");
        session.Start();
        slots().TryAdd(Box("hour"));
        slots().TryAdd(Box("hour"));
    }
    PlayerTimedGachaBoxes& slots() { return session.Profile().TimedGachas; }
};

// Two boxes fill the slots, so a third is turned away with null. While box 1 opens, touching
// either slot offers to pay for box 1. Once its hour is over, touching slot 0 points to box 1,
// which has to be emptied first. Then slot 1 is free and box 0 may start.
TEST_F(TimedBoxesTest, OneOpensAtATimeAndIsEmptiedBeforeTheNext) {
    EXPECT_EQ(slots().TryAdd(Box("hour")), nullptr);
    EXPECT_TRUE(slots().InteractWithIndex(1).StartedOpening);
    session.Pass(std::chrono::minutes(59));
    EXPECT_EQ(slots().InteractWithIndex(0).PayToSkipBoxIndex, 1);
    EXPECT_EQ(slots().InteractWithIndex(1).PayToSkipBoxIndex, 1);
    session.Pass(std::chrono::minutes(1));
    EXPECT_EQ(slots().InteractWithIndex(0).OpenBoxFirstIndex, 1);
    EXPECT_EQ(slots().InteractWithIndex(1).OpenedBox, &Box("hour"));
    EXPECT_EQ(Gold(), 150);
    EXPECT_EQ(slots().GetNextFreeBoxIndex(), 1);
    EXPECT_TRUE(slots().InteractWithIndex(0).StartedOpening);
}

// The price follows the time left: 37 gems for the full hour, more than the 20 he has, and 10 for
// the last 15 minutes. The purchase empties the slot, so trying it again fails and takes no more
// gems.
TEST_F(TimedBoxesTest, TheWaitCanBeBoughtOffForLessAndLess) {
    EXPECT_FALSE(TryPurchase(session.Profile(), slots().PayToSkip(0))) << "it does not open yet";
    slots().InteractWithIndex(0);
    const PlayerTimedGachaBoxTO& box = *slots().GetBoxAtIndex(0);
    EXPECT_EQ(slots().GetPayToSkipPrice(box), 37);
    EXPECT_FALSE(TryPurchase(session.Profile(), slots().PayToSkip(0))) << "20 gems are too few";
    session.Pass(std::chrono::minutes(45));
    EXPECT_EQ(slots().GetPayToSkipPrice(box), 10);
    const Purchase skip = slots().PayToSkip(0);
    EXPECT_TRUE(TryPurchase(session.Profile(), skip));
    EXPECT_FALSE(TryPurchase(session.Profile(), skip));
    EXPECT_EQ(session.Profile().Monies.Get(2u), 10);
    EXPECT_EQ(Gold(), 150);

    slots().InteractWithIndex(1);
    session.Pass(std::chrono::hours(1));
    // Drops the events so far, so that the list below holds just this purchase: the box and its
    // gold, and no gems spent.
    session.TakeEvents();
    EXPECT_TRUE(TryPurchase(session.Profile(), slots().PayToSkip(1))) << "ready, so for nothing";
    EXPECT_EQ(session.TakeEvents(),
              (std::vector<std::string>{"ig.collect hour", "ig.collect Gold 50"}));
}

// A price of 0 can mean that there is none, and then the purchase must fail instead of being free.
// Once the hour has passed the box is ready, and the same call succeeds.
TEST_F(TimedBoxesTest, NobodyBuysAWaitOffWhereThereIsNoPriceForIt) {
    slots().InteractWithIndex(0);
    session.User().Save();
    session.content.metaConfig->payToSkipPrices.clear();
    session.Start();
    EXPECT_EQ(slots().GetPayToSkipPrice(*slots().GetBoxAtIndex(0)), 0);
    EXPECT_FALSE(TryPurchase(session.Profile(), slots().PayToSkip(0)));
    session.Pass(std::chrono::hours(1));
    EXPECT_TRUE(TryPurchase(session.Profile(), slots().PayToSkip(0)));
}

// The clock falls back 1000 hours after the box began to open, which would leave 1001 hours to
// wait. The wait is held to the box's own duration, one hour.
TEST_F(TimedBoxesTest, AClockThatWasAheadMakesNobodyWaitForYears) {
    slots().InteractWithIndex(0);
    session.User().Save();
    session.clock.setAhead -= std::chrono::hours(1000);
    session.Start();
    EXPECT_EQ(slots().GetTimeToOpen(*slots().GetBoxAtIndex(0)), std::chrono::hours(1));
}

}  // namespace
}  // namespace grindle
