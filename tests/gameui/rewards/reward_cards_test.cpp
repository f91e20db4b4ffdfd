/*
 * Checks how rewards are told to the player, as a row of cards or as one full screen after the
 * other. A test fills a RewardingGroup with steps, through the session's profile or by hand, hands
 * it to a sequence and runs frames until the cards or screens can be read. StartSequence gives
 * back a tasklet that is finished when the telling is over. Holding a finger speeds up the
 * engine's clock, which has to be back at 1 afterwards.
 */
#include "config/ui/common.h"
#include "config/ui/menu.h"
#include "gameui/rewards/reward_cards_sequence.h"

#include "config/gameplay/entities.h"
#include "config/root/game_config.h"
#include "gameui/bars/level_bars.h"
#include "gameui/rewards/level_reward_cards.h"
#include "gameui/rewards/money_reward_cards.h"
#include "gameui/rewards/screens/reward_screens.h"
#include "gameui/rewards/screens/rewards_screen_sequence.h"
#include "gameui/root/game_root_ui.h"
#include "gameui/support/game_ui_test.h"
#include "gameui/symbols/currency_symbol.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/economy/rewards_system.h"
#include "meta/profile/player_heroes.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

class RewardCardsTest : public GameUiTest {
  public:
    RewardCardsTest() : session(data.Game.Data()) {
        session.Start();
        scope->Install([&] { scope->BindInstance(session.User()); });
        rewards = std::make_shared<RewardingGroup>(session.Profile());
    }
    void Pay(const CurrencyTemplate* currency, int amount) {
        Money money;
        money.SetCurrency(currency);
        money.amount = amount;
        RewardsSystem::RewardMoney(money, nullptr, *rewards);
    }
    // Steps that a match brings.
    void PayMatch() {
        const PlayerProfile& profile = session.Profile();
        const EntityTemplate& hero = *data.Game.Cache().AllCharacterCards.front()->entity();
        session.Profile().Heroes.GetOrCreateHeroTO(hero).heroLevelCap = 5;
        rewards->Add(session.Profile().Heroes.RewardHeroXp(hero, 60, *rewards));
        Pay(&session.Currency(1u), 20);
        Pay(profile.Monies.TrophiesCurrency(), 8);
        const auto chest = std::make_shared<RewardingArenaProgressStep>();
        const ArenaTemplate& arena = *data.Game.Cache().SortedArenas.front();
        session.Profile().Arenas.UnlockArena(arena);
        chest->ArenaProgressed = *profile.Arenas.GetArenaProgress(arena);
        // The step holds a copy, so 3 is what the card is told while the profile's own progress
        // stays as it was.
        chest->ArenaProgressed.chestProgress = 3;
        rewards->Add(chest);
    }
    RewardCardsSequence& ShowRow() {
        return *ui->AddDialogPrototypeFromAsset<RewardCardsSequence>(
            data.Game.Data().uiFrontEnd->rewarding->rewardCardsSequence());
    }
    // Replaces the waiting input; it takes effect when the next frame runs.
    void Hold(bool holds) {
        const auto kind = holds ? WindowEvent::Kind::PointerDown : WindowEvent::Kind::PointerUp;
        engine.input.incoming = {{kind, {}, WindowEvent::kFirstFinger}};
    }

    // As the button does that was clicked.
    void ShowRowOnce() {
        // This is called in the input step of each frame, so the flag keeps it to one row.
        if (std::exchange(isShown, true)) return;
        ui->AddPrototypeToLayerFromAsset<RewardCardsSequence>(
              data.Game.Data().uiFrontEnd->rewarding->rewardCardsSequence(),
              ui->GameUi().DialogLayer())
            ->StartStandAloneSequence(rewards);
    }

    bool isShown = false;
    TestSession session;
    std::shared_ptr<RewardingGroup> rewards;
};

TEST_F(RewardCardsTest, WhatAMatchBringsIsToldInTwelveSeconds) {
    PayMatch();
    RewardCardsSequence& row = ShowRow();
    SceneObject& cards = *row.container;
    const TaskletPtr telling = row.StartSequence(rewards);
    double seconds = 0;
    // The limit of 30 ends the loop if the telling does not; each turn runs two frames of 0.05.
    for (; !telling->Finished() && seconds < 30; seconds += 0.1) Run(0.1);
    EXPECT_LE(seconds, 12);
    // There is a card for each collated step, and cards that have left are switched off but stay
    // children of the row.
    EXPECT_EQ(cards.Children().size(), rewards->GetCollatedSteps().size());
    EXPECT_FALSE(cards.Children().front()->ActiveSelf()) << "the oldest have left";
    EXPECT_TRUE(cards.Children().back()->ActiveSelf());
}

TEST_F(RewardCardsTest, ABalanceIsShownAsItCanBe) {
    const CurrencyTemplate& gold = session.Currency(1u);
    // A max of 0 means that the currency has no limit, so the largest int takes its place.
    const int most = gold.max > 0 ? gold.max : std::numeric_limits<int>::max();
    // The middle case would come to -40 and is shown as 0. The last would go 15 over the most;
    // without a max that sum does not even fit an int.
    const struct {
        int before, gained, shown;
    } kCases[] = {{100, 20, 120}, {10, -50, 0}, {most - 5, 20, most}};
    for (const auto& [before, gained, shown] : kCases) {
        // The step is made by hand so that the balance before can be anything, whatever the player
        // owns.
        const auto step = std::make_shared<RewardingMoneyStep>();
        for (Money* money : {&step->Money, &step->MoneyBefore}) money->SetCurrency(&gold);
        step->MoneyBefore.amount = before;
        step->Money.amount = gained;
        const auto group = std::make_shared<RewardingGroup>(session.Profile());
        group->Add(step);
        RewardCardsSequence& row = ShowRow();
        row.StartSequence(group);
        Run(2.5);
        EXPECT_EQ(row.Object().FindFirst<CurrencyRewardCard>()->newTotalCurrency->Amount(), shown);
        row.Object().Destroy();
        Run(0.1);
    }
}

TEST_F(RewardCardsTest, AHeroFillsOneLevelAfterTheOther) {
    const EntityTemplate& hero = *data.Game.Cache().AllCharacterCards.front()->entity();
    const auto* levels = dynamic_cast<const CharacterEntityTemplate&>(hero).leveling();
    PlayerHeroTO& owned = session.Profile().Heroes.GetOrCreateHeroTO(hero);
    owned.heroLevelCap = 5;
    // This covers the requirements at index 1 and 2 in full and leaves 7, so the hero goes from
    // level 1 to 3, below the cap of 5, and the bar starts its text with "7/".
    const int xp = levels->levels[1]->xpRequired + levels->levels[2]->xpRequired + 7;
    rewards->Add(session.Profile().Heroes.RewardHeroXp(hero, xp, *rewards));
    RewardCardsSequence& row = ShowRow();
    row.StartSequence(rewards);
    // Early enough that the bar still stands on level 1; two seconds later it has run through to
    // 3.
    Run(1.4);
    const auto& card = *row.Object().FindFirst<HeroLevelingRewardCard>();
    EXPECT_EQ(card.levelBar->currentLvlShortTxt->Text(), "1");
    EXPECT_FALSE(card.leveledUpHolder->ActiveSelf());
    Run(2);
    EXPECT_EQ(card.levelBar->currentLvlShortTxt->Text(), "3");
    EXPECT_TRUE(card.leveledUpHolder->ActiveSelf());
    EXPECT_TRUE(card.levelBar->xpTxt->Text().starts_with("7/")) << card.levelBar->xpTxt->Text();
}

// A row that is hurried leaves the clock as it was, wherever it ends.
TEST_F(RewardCardsTest, WhoHoldsTheRowHurriesIt) {
    PayMatch();
    RewardCardsSequence& row = ShowRow();
    row.StartSequence(rewards);
    Run(0.2);
    EXPECT_EQ(engine.time.Scale(), 1);
    Hold(true);
    Run(0.2);
    EXPECT_EQ(engine.time.Scale(), 4);
    // The finger is still down here, so the clock has to be given back as the row goes.
    row.Object().Destroy();
    Run(0.1);
    EXPECT_EQ(engine.time.Scale(), 1);
}

TEST_F(RewardCardsTest, TheClickThatHasBroughtARewardHurriesNothing) {
    PayMatch();
    // Press and release arrive in one frame, and the row is made in that frame's input step. It
    // must not take them for its own.
    engine.input.incoming = {{WindowEvent::Kind::PointerDown}, {WindowEvent::Kind::PointerUp}};
    engine.At(FrameStep::Input)
        .Add(Bind<&RewardCardsTest::ShowRowOnce>(static_cast<RewardCardsTest*>(this)));
    Run(0.2);
    ASSERT_TRUE(isShown);
    EXPECT_EQ(engine.time.Scale(), 1);
}

// The box has brought a hero, who comes first, and his card. Each waits for the player.
TEST_F(RewardCardsTest, WhatABoxHeldHasAScreenForEachThing) {
    const auto step = std::make_shared<RewardingCharacterCardGainedStep>();
    step->CardGained = data.Game.Cache().AllCharacterCards.front();
    step->HeroJustUnlocked = true;
    step->CardCountGained = 2;
    rewards->Add(step);
    rewards->Add(session.Profile().Heroes.RewardHeroXp(*step->CardGained->entity(), 5, *rewards));
    auto& screens = *ui->AddDialogPrototypeFromAsset<RewardsScreenSequence>(
        data.Game.Data().uiFrontEnd->rewarding->rewardsScreenSequence());
    const TaskletPtr telling = screens.StartSequence(rewards);
    const auto press = [&] {
        Hold(true);
        Run(0.05);
        Hold(false);
        Run(0.05);
    };
    press();
    // The finger is up again, yet the pace stays until the screen has come in; after that the next
    // press leads on.
    EXPECT_EQ(engine.time.Scale(), 4) << "who is in a hurry sees it faster";
    Run(10);
    EXPECT_EQ(engine.time.Scale(), 1);
    EXPECT_TRUE(screens.Object().FindFirst<CharacterUnlockedRewardScreen>());
    // The background is larger while the hero is shown and back at 1 for the card.
    EXPECT_GT(screens.GetBackgroundScale(), 1);
    press();
    Run(10);
    EXPECT_FALSE(screens.Object().FindFirst<CharacterUnlockedRewardScreen>());
    const auto* card = screens.Object().FindFirst<CharacterCardRewardScreen>();
    ASSERT_TRUE(card);
    EXPECT_EQ(card->gain->cardsGainedTxt->Text(), "x2");
    const CharacterCardLevelBar& copies = *card->gain->cardUi->LevelBar;
    EXPECT_EQ(copies.levelTxt->Text(), "1") << "as new cards are";
    EXPECT_TRUE(copies.cardsTxt->Text().starts_with("2 / ")) << copies.cardsTxt->Text();
    EXPECT_EQ(screens.GetBackgroundScale(), 1);
    EXPECT_FALSE(telling->Finished());
    // This press leaves the last screen. The experience step follows it in the group but adds no
    // screen, so the telling ends.
    press();
    Run(1);
    EXPECT_TRUE(telling->Finished()) << "experience has no screen";
}

}  // namespace
}  // namespace grindle
