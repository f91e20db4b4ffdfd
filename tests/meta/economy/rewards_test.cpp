/*
 * Claims rewards through RewardsSystem in a started test session and checks what the player is
 * shown against what his profile holds. JSON templates go in through the fixture, their steps
 * gather in one RewardingGroup, and the tests read it back as raw, collated or finalized steps.
 * The claims of a test share that group until it is replaced, so the order of claims and headings
 * matters. The balances expected below build on the session's starting 100 gold (currency 1) and
 * 20 gems (currency 2).
 */
#include "meta/economy/rewards_system.h"

#include <gtest/gtest.h>

#include "config/modifiers/value_modifiers.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/economy/unseen_rewards.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_level.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

struct RewardsTest : testing::Test {
    RewardsTest() { session.Start(); }
    void Claim(std::string_view reward) {
        RewardsSystem::ClaimRewards(TesselJson::Deserialize<RewardTemplate>(reward).Get(), nullptr,
                                    rewards());
    }
    // Built on first use, so that a test can change the content and start the session again before
    // the group is tied to a profile.
    RewardingGroup& rewards() {
        if (!group) group = std::make_unique<RewardingGroup>(session.Profile());
        return *group;
    }
    std::vector<std::string> Shown() {
        std::vector<std::string> names;
        for (const auto& step : rewards().GetCollatedSteps()) names.push_back(step->Name);
        return names;
    }
    TestSession session;
    std::unique_ptr<RewardingGroup> group;
};

using Names = std::vector<std::string>;

TEST_F(RewardsTest, LikeRewardsAreShownAsOneUpToTheNextHeading) {
    Claim(R"({"monies": [{"currency_id": 1, "amount": 50}, {"currency_id": 2, "amount": 1},
                         {"currency_id": 1, "amount": 30}]})");
    // The heading closes the collation before it: 50 and 30 gold merge into "80 Gold" although
    // gems lie between them, while the 5 after the heading stay a step of their own.
    rewards().SetCategoryNameNewSteps("Bonus");
    Claim(R"({"monies": [{"currency_id": 1, "amount": 5}]})");
    EXPECT_EQ(Shown(), (Names{"80 Gold", "1 Gems", "5 Gold"}));
    // Collating leaves the raw steps as they were, one for each of the four payments.
    EXPECT_EQ(rewards().RawSteps().size(), 4u);
    const auto& gold = dynamic_cast<const RewardingMoneyStep&>(*rewards().GetCollatedSteps()[0]);
    // A merged step keeps the balance from before its first part, 100, and not the 150 from before
    // its second.
    EXPECT_EQ(gold.MoneyBefore.amount, 100);
    EXPECT_EQ(session.Profile().Monies.Get(1u), 185);
    // The same claim went through above, before the steps were collated. Once they have been read,
    // a late reward would be paid without being shown, so the group throws.
    EXPECT_THROW(Claim(R"({"monies": [{"currency_id": 1, "amount": 5}]})"), Error);
}

TEST_F(RewardsTest, TheBalanceThatIsShownRunsOnThroughANewLevel) {
    constexpr uint32_t kGems = 2;
    Claim(R"({"monies": [{"currency_id": 2, "amount": 1}]})");
    session.Profile().Heroes.AddHeroXP(session.Hero(1), 100, rewards());  // level 2 brings a gem
    Claim(R"({"monies": [{"currency_id": 2, "amount": 4}, {"currency_id": 2, "amount": 3}]})");
    // The gems at the start. Each money step must begin where the one before it ended: 20, then 21
    // after the first claim, 28 after 4 and 3 more, and 29 with the gem of the new level.
    int shown = 20;
    const auto follow = [&](const RewardingGroup::Steps& steps) {
        for (const auto& step : steps) {
            const auto* money = dynamic_cast<const RewardingMoneyStep*>(step.get());
            // Steps for experience carry no balance and are passed over.
            if (!money) continue;
            EXPECT_EQ(money->MoneyBefore.amount, shown);
            shown += money->Money.amount;
        }
    };
    // The level's gem is followed last, though the experience for it came between the two claims,
    // because the player's own step closes the group and holds its rewards in a group of its own.
    follow(rewards().GetFinalizedSteps());
    follow(dynamic_cast<const RewardingPlayerXpStep&>(*rewards().RawSteps().back())
               .PlayerLevelingRewards->RawSteps());
    EXPECT_EQ(shown, session.Profile().Monies.Get(kGems));
}

TEST_F(RewardsTest, NewHeroesComeBeforeOtherCardsAndNothingElseMoves) {
    Claim(R"({"cards": [{"card_id": 2, "count": 1}, {"card_id": 1, "count": 2}]})");
    Claim(R"({"monies": [{"currency_id": 2, "amount": 1}]})");
    Claim(R"({"cards": [{"card_id": 3, "count": 1}, {"card_id": 1, "count": 3}]})");
    EXPECT_EQ(Shown(), (Names{"Axe", "Bow", "1 Gems", "Harp"}));
    const auto& bow =
        dynamic_cast<const RewardingCharacterCardGainedStep&>(*rewards().GetCollatedSteps()[1]);
    // Card 1 was claimed twice, 2 before the gems and 3 after them. Both fold into one step at the
    // place of the first, with the count from before the first claim.
    EXPECT_EQ(bow.CardCountGained, 5);
    EXPECT_EQ(bow.CardCountBefore, 1);
}

TEST_F(RewardsTest, WhatCannotBeGivenDoesNotTakeTheRestWithIt) {
    Claim(R"({"monies": [{"currency_id": 4, "amount": 99}, {"currency_id": 77, "amount": 1},
                         {"currency_id": 1, "amount": 5}]})");
    // Neither currency 4 nor 77 leaves a step or throws, and the gold listed after them still
    // arrives.
    EXPECT_EQ(Shown(), Names{"5 Gold"});
}

TEST_F(RewardsTest, ModifiersOfThePlayerChangeTheAmountButNotTheTemplate) {
    // The tag ties the currency to the modifier below. It is set before the session starts again,
    // so that the new profile is built on the changed content.
    session.content.currencies[0]->modTag_id = 1;
    session.Start();
    ValueModifier more;
    more.tag_id = 1;
    // The factor is in thousandths: 1200 is 1.2, which makes 120 of 100 gold.
    more.multiply3dp = 1200;
    ValueModifiers modifiers;
    modifiers.AddOwned(more);
    Money gold;
    gold.currency_id = 1;
    gold.amount = 100;
    RewardsSystem::RewardMoney(gold, &modifiers, rewards());
    EXPECT_EQ(Shown(), Names{"120 Gold"});
    // The modified amount goes to the player alone. A template is shared content, and writing to
    // it would raise the amount again with the next payment.
    EXPECT_EQ(gold.amount, 100);
}

TEST_F(RewardsTest, AnalyticsHearOfAGroupOnce) {
    Claim(R"({"monies": [{"currency_id": 1, "amount": 50}, {"currency_id": 2, "amount": 1}]})");
    // The second call must add no events, or the same income would be counted twice.
    for (int i = 0; i < 2; ++i) rewards().SendAnalytic(session.Profile().AnalyticalEvent, "level");
    EXPECT_EQ(session.TakeEvents(), (Names{"ig.collect Gold 50", "ig.collect gems 1"}));
}

TEST_F(RewardsTest, EveryLevelPaysHoweverManyAreReachedAtOnce) {
    PlayerProfile& profile = session.Profile();
    PlayerLevel& level = profile.Level;
    EXPECT_EQ(level.Level(), 1);
    // A level takes 100 experience here, so 250 lead from level 1 to 3 with 50 left over. Hero
    // levels 2 and 3 pay 10 and 20 gold, and the player's own levels 2 and 3 pay 1 and 2 gems.
    const auto step = profile.Heroes.RewardHeroXp(session.Hero(1), 250, rewards());
    EXPECT_EQ(step->HeroXpGained, 250);
    EXPECT_EQ(step->HeroLevelAfter, 3);
    EXPECT_EQ(step->HeroLevelUpRewards->RawSteps().size(), 2u);
    EXPECT_EQ(profile.Monies.Get(1u), 100 + 10 + 20);
    EXPECT_EQ(level.Level(), 3);
    EXPECT_EQ(profile.Monies.Get(2u), 20 + 1 + 2);
    const auto& steps = rewards().GetFinalizedSteps();
    // RewardHeroXp returns the hero's step without adding it, so the group holds the player's own
    // step alone.
    ASSERT_EQ(steps.size(), 1u) << "the caller adds that of the hero";
    const auto& own = dynamic_cast<const RewardingPlayerXpStep&>(*steps[0]);
    EXPECT_EQ(own.PlayerLevelBefore, 1);
    EXPECT_EQ(own.PlayerLevelAfter, 3);
    EXPECT_EQ(own.PlayerLevelingRewards->RawSteps().size(), 2u);
}

TEST_F(RewardsTest, AHeroStopsAtHisCapUntilACardRaisesIt) {
    PlayerHeroes& heroes = session.Profile().Heroes;
    // The cap is 300 at the start: two levels of 100, and 100 of the 200 for the fourth.
    heroes.AddHeroXP(session.Hero(1), 1000, rewards());
    EXPECT_EQ(heroes.GetCumulativeHeroXP(&session.Hero(1)), 300);
    // At the cap there is still a step to read, with a gain of 0, and not a null pointer.
    EXPECT_EQ(heroes.AddHeroXP(session.Hero(1), 10, rewards())->HeroXpGained, 0);
    session.Profile().CharacterCards.Add(&session.Card(2), 1);  // 150 more
    heroes.AddHeroXP(session.Hero(1), 1000, rewards());
    // The cap is now 450, but the fourth level is reached at 100 + 100 + 200 = 400 and is the
    // last, so the experience within the level reads 0.
    EXPECT_EQ(heroes.GetHeroLevel(&session.Hero(1)), 4);
    EXPECT_EQ(heroes.GetHeroXP(&session.Hero(1)), 0) << "nothing is left over at the top";
}

TEST_F(RewardsTest, FewerLevelsThanBeforeTakeNothingAway) {
    session.Profile().Heroes.AddHeroXP(session.Hero(1), 300, rewards());
    // Saved before the highest level is taken out, because the new start reads the progress from
    // the save.
    session.User().Save();
    session.content.playerLevels.pop_back();
    session.Start();
    EXPECT_EQ(session.Profile().Level.Level(), 3);
    // The level he reached stays 3, while its template falls back to the highest one left and
    // there is no next one.
    EXPECT_EQ(session.Profile().Level.LevelTemplate()->level, 2);
    EXPECT_EQ(session.Profile().Level.NextLevelTemplate(), nullptr);
}

// Players who go on at once see nothing of their rewards, and the gift for the first win may be
// among them.
TEST_F(RewardsTest, TheMenuShowsWhatWasNotSeenOfAllMatchesInOneGo) {
    UnseenRewards unseen;
    unseen.Inject(session.Scope());
    PlayerProfile& profile = session.Profile();
    const auto play = [&] {
        // Each match has a group of its own. The one before has been collated by then and would
        // take nothing more.
        group = nullptr;
        rewards().SetCategoryNameNewSteps("Match rewards");
        rewards().Add(profile.Heroes.RewardHeroXp(session.Hero(1), 60, rewards()));
        Claim(R"({"monies": [{"currency_id": 1, "amount": 10}, {"currency_id": 2, "amount": 1}]})");
        unseen.Add(rewards());
    };
    play();
    unseen.WasSeen(*rewards().GetCollatedSteps()[1]);  // the gold
    play();
    play();
    session.ui.OpenMenu();
    EXPECT_EQ(session.ui.TakeList(), Names{"rewards"});
    group = std::make_unique<RewardingGroup>(*session.ui.lastRewards);
    // Three matches bring 3 gems and 30 gold, of which the 10 of the first match were seen.
    // Experience adds up to 3 * 60 = 180, enough for level 2, and the nameless step at the end is
    // the player's own.
    EXPECT_EQ(Shown(), (Names{"Ada XP", "3 Gems", "20 Gold", ""}));
    const auto& steps = rewards().GetCollatedSteps();
    const auto& hero = dynamic_cast<const RewardingHeroXpStep&>(*steps.front());
    EXPECT_EQ(hero.HeroXpGained, 180);
    EXPECT_EQ(hero.HeroLevelAfter, 2);
    const auto& player = dynamic_cast<const RewardingPlayerXpStep&>(*steps.back());
    // The merged step spans the matches, from the level before the first one to the present level.
    EXPECT_EQ(player.PlayerLevelBefore, 1);
    EXPECT_EQ(player.PlayerLevelAfter, profile.Level.Level());

    play();
    for (const auto& step : rewards().GetCollatedSteps()) unseen.WasSeen(*step);
    session.ui.OpenMenu();
    // Marking the last match is enough, since the three before it were handed over when the menu
    // first opened.
    EXPECT_EQ(session.ui.TakeList(), Names{}) << "he has seen all of it";
}

}  // namespace
}  // namespace grindle
