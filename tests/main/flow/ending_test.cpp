// How a match goes on to the next thing.
#include <gtest/gtest.h>

#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/ui/common.h"
#include "config/ui/match.h"
#include "config/ui/menu.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/graphics/label.h"
#include "foundation/time/server_time.h"
#include "gameui/celebrations/celebration_dialog.h"
#include "gameui/guidance/tutorial_tryptic_dialog.h"
#include "gameui/rewards/reward_cards_sequence.h"
#include "gameui/root/root_ui.h"
#include "gameui/trophies/divisions_dialog.h"
#include "main/support/newcomer.h"
#include "match/ending/round_ending_screen.h"
#include "menus/main/main_menu.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewards_system.h"
#include "simulation/core/world_setup.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

// The ending of a match leads to the menu by itself. Until then its button does what it says.
TEST(Ending, LeadsToTheNextMatchAlsoInTheLastMoment) {
    // Measured in the first round and used in the second, which is why it lives outside the loop
    // and why the round without a key has to come first.
    double left = 0;  // when the menu was on its way
    for (const bool plays : {false, true}) {
        Newcomer he("scrapyard");
        ASSERT_TRUE(he.RunUntil([&] { return he.Find<LevelScene>(); }, 20));
        he.Run(8);
        he.World().End();
        he.Run(8);
        // The locked input is the first sign that the menu is coming, earlier than the menu
        // itself.
        const auto isLeaving = [&] { return he.Ui().InteractionLocked(); };
        if (!plays) {
            // Counts frame by frame, with a limit of 60 seconds. Both rounds take the same steps
            // up to here, so the time holds for the second one as well.
            for (; left < 60 && !isLeaving(); left += he.frame) he.Frame();
            ASSERT_TRUE(he.RunUntil([&] { return he.Find<MainMenu>(); }, 5));
            continue;
        }
        // If the first round measured 12 seconds, the key goes down after 11.8, while the ending
        // still takes input.
        he.Run(left - 0.2);
        ASSERT_FALSE(isLeaving());
        he.Hold(Key::Enter, true);
        he.Run(5);
        EXPECT_FALSE(he.Find<MainMenu>());
        ASSERT_TRUE(he.Find<LevelScene>());
        // A LevelScene alone would prove little, as the finished match has one too. A world that
        // has not ended shows that it is the next match.
        EXPECT_FALSE(he.World().HasEnded());
    }
}

// He is looking at something, or on his way to a button.
TEST(Ending, WaitsForWhoMovesThePointer) {
    Newcomer he("scrapyard");
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<LevelScene>(); }, 20));
    he.Run(8);
    he.World().End();
    for (int i = 0; i < 80; ++i) {
        // The pointer goes back and forth between x = 20 and x = 29, so that each event is a real
        // movement. One comes every second for 80 seconds, longer than the 60 that the test above
        // allows for the menu to come by itself.
        he.Point(WindowEvent::Kind::PointerMove, {20 + i % 2 * 9, 600});
        he.Run(1);
    }
    EXPECT_TRUE(he.Find<LevelScene>());
    // Once the pointer rests, the menu comes after all: moving it puts the departure off and does
    // not cancel it.
    EXPECT_TRUE(he.RunUntil([&] { return he.Find<MainMenu>(); }, 10));
}

// A lesson comes first after a match, too, as from the menu. The player may read for as long as he
// likes how it is played.
TEST(Ending, LeadsToTheLessonOfAMapThatHeHasNeverPlayed) {
    Newcomer he("scrapyard");
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<LevelScene>(); }, 20));
    PlayerProfile& profile = he.Get<UserProfile>().Profile;
    const ArenaTemplate& arena = *profile.Config().arenas.front();
    int minutes = 0;
    // Moves the clock on, minute by minute, until the arena offers this map, and counts the
    // minutes so that they can be taken back. It gives up after 600, which is ten hours.
    for (; profile.Arenas.GetLevelNow(arena)->id != "long-rail"; ++minutes) {
        ASSERT_LT(minutes, 600);
        he.Get<ServerTime>().AddDebugMinutes(1);
    }
    // Starts the match on a map that is named here, not on the one that the arena offers now. That
    // other map is the one to come next, and its lesson with it.
    he.Get<LoadLevelSignal>().Dispatch(
        LoginMode::Quick,
        {.arena = &arena, .levelTemplate = profile.Config().GetLevelById("scrapyard")}, nullptr);
    // Compares arena and level, because the lesson at the end must still belong to the arena that
    // the match was played in. It is false while no level is there.
    const auto isIn = [&](const char* arenaId, const char* level) {
        LevelScene* match = he.Find<LevelScene>();
        return match && match->World().Setup.SetupTO.arena_id == arenaId &&
               match->World().Setup.Level.id == level;
    };
    ASSERT_TRUE(he.RunUntil([&] { return isIn("workshop", "scrapyard"); }, 20));
    he.Run(8);
    he.World().End();
    he.Run(6.5);
    // The key is let go again after 0.2 seconds, so that it is not still held when the explanation
    // appears.
    he.Hold(Key::Enter, true);
    he.Run(0.2);
    he.Hold(Key::Enter, false);
    // Takes back the minutes added above. The next map was chosen at the key press, so the lesson
    // expected below stays the same.
    he.Get<ServerTime>().AddDebugMinutes(-minutes);
    // The reading time: the explanation must still be open after a minute and a half.
    he.Run(90);
    const auto* explanation = he.Find<TutorialTrypticDialog>();
    ASSERT_TRUE(explanation);
    he.Press(*explanation->closeBtn);
    EXPECT_TRUE(he.RunUntil([&] { return isIn("workshop", "learn-cart"); }, 20));
}

// Hands 25 of a currency to the running match as its rewards, in the place where the ending looks
// for them. It needs a LevelScene, and the tests call it right after the world has ended, before
// the ending gets to showing rewards.
void Win(Newcomer& he, const CurrencyTemplate* currency) {
    const auto rewards = std::make_shared<RewardingGroup>(he.Get<UserProfile>().Profile);
    Money won;
    won.SetCurrency(currency);
    won.amount = 25;
    rewards->SetCategoryNameNewSteps("Daily rewards");
    RewardsSystem::RewardMoney(won, nullptr, *rewards);
    he.Find<LevelScene>()->Services().Get<WorldScenoHooks>().UserRewards = rewards;
}

// The trophy road fills the window for some seconds.
TEST(Ending, NobodyHasToWaitForTheTrophyRoad) {
    // Both ways onwards are tried while the road is open: the key and the button on the screen
    // beneath it.
    for (const bool clicks : {false, true}) {
        Newcomer he("scrapyard");
        ASSERT_TRUE(he.RunUntil([&] { return he.Find<LevelScene>(); }, 20));
        he.Run(8);
        he.World().End();
        Win(he, he.Get<UserProfile>().Profile.Monies.TrophiesCurrency());
        ASSERT_TRUE(he.RunUntil([&] { return he.Find<DivisionsDialog>(); }, 30));
        he.Run(1);
        if (clicks) {
            he.Press(*he.Find<RoundEndingScreen>()->nextButton);
        } else {
            he.Hold(Key::Enter, true);
        }
        he.Run(5);
        ASSERT_TRUE(he.Find<LevelScene>());
        EXPECT_FALSE(he.World().HasEnded());
        he.Get<LoadMainMenuSignal>().Dispatch();
        ASSERT_TRUE(he.RunUntil([&] { return he.Find<MainMenu>(); }, 10));
        // Skipping the road loses nothing. It is shown in the menu instead, which is why the test
        // goes there from the new match.
        EXPECT_TRUE(he.RunUntil([&] { return he.Find<DivisionsDialog>(); }, 5)) << "all of it";
    }
}

// Somebody may be just clicking on them when the trophy road comes, or when it goes.
TEST(Ending, NothingEverCoversTheButtonsThatLeadOn) {
    Newcomer he("scrapyard");
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<LevelScene>(); }, 20));
    he.Run(8);
    he.World().End();
    Win(he, he.Get<UserProfile>().Profile.Monies.TrophiesCurrency());
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<RoundEndingScreen>(); }, 20));
    he.Run(1);
    bool hasSeenRoad = false;
    // Doubles as a check: whenever RunUntil asks whether the road has come and gone, the button is
    // examined too. That covers the moments in which the road appears and disappears.
    const auto isOver = [&] {
        const bool isSeen = he.Find<DivisionsDialog>();
        hasSeenRoad |= isSeen;
        const ButtonSymbol& next = *he.Find<RoundEndingScreen>()->nextButton;
        // Asks the interface what a pointer would meet in the middle of the button. It has to be
        // the button or something inside it, such as its label.
        const Graphic* met = he.engine.ui.Find(PlayedGame::MiddleOf(next), false);
        EXPECT_TRUE(met && met->Object().IsWithin(next.Object()));
        // Before the road has been seen its absence means nothing, so both conditions are needed.
        return hasSeenRoad && !isSeen;
    };
    EXPECT_TRUE(he.RunUntil(isOver, 30));
}

// The buttons that lead on lie over what is celebrated: no text may stand behind them.
TEST(Ending, CelebrationsLeaveRoomForTheButtonsThatLeadOn) {
    Newcomer he("scrapyard");
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<LevelScene>(); }, 20));
    he.Run(8);
    he.World().End();
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<RoundEndingScreen>(); }, 20));
    const GameConfig& game = he.Profile().Config();
    const UIRewardingConfig& rewarding = *game.uiFrontEnd->rewarding;
    // These dialogs are opened directly from their assets, so the player need not earn each
    // celebration.
    for (const ScenoAsset* asset :
         {game.uiInGame->ending->heroLeveledUpDialog(), rewarding.playerLeveledDialog(),
          rewarding.heroUnlockedDialog(), rewarding.modeUnlockDialog()}) {
        auto* celebration = he.Find<LevelScene>()
                                ->Services()
                                .Get<RootUI>()
                                .AddDialogPrototypeFromAsset<CelebrationDialog>(asset);
        ASSERT_TRUE(celebration);
        // Gives the new dialog some frames to be laid out before its texts are measured.
        he.Run(0.1);
        const auto buttons = he.Find<RoundEndingScreen>()->Object().Get<UiRect>()->WorldCorners();
        std::vector<Label*> texts;
        celebration->Object().FindAll(texts);
        // Without any texts the loop below would check nothing and pass.
        EXPECT_GE(texts.size(), 2u);
        for (const Label* text : texts) {
            // The lower edge of a line, taken as its middle less half the type size: a middle at
            // 300 with size 40 gives 280. y grows upwards, so this has to lie above the upper edge
            // of the buttons, the y of corner 2.
            const float lowest = PlayedGame::MiddleOf(*text).y - text->Style().size / 2;
            EXPECT_GT(lowest, buttons[2].y) << asset->id << ": " << text->Object().name;
        }
        // One celebration at a time: the next is measured without this one still standing there.
        celebration->Object().Destroy();
        he.Run(0.1);
    }
}

// The menu tells what was won, or a player asks: "Numbers have changed, why?"
TEST(Ending, WhoGoesOnAtOnceIsShownInTheMenuWhatHeHasWon) {
    Newcomer he("scrapyard");
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<LevelScene>(); }, 20));
    he.Run(8);
    he.World().End();
    Win(he, he.Get<UserProfile>().Profile.Config().GetCurrencyById(1));
    he.Run(6.5);
    he.Hold(Key::Enter, true);
    he.Run(5);
    ASSERT_TRUE(he.Find<LevelScene>());
    EXPECT_FALSE(he.World().HasEnded()) << "the next match";
    // The cards must not follow him into the new match; they wait until he is in the menu, as the
    // last line checks.
    EXPECT_FALSE(he.Find<RewardCardsSequence>());
    he.Get<LoadMainMenuSignal>().Dispatch();
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<MainMenu>(); }, 10));
    EXPECT_TRUE(he.RunUntil([&] { return he.Find<RewardCardsSequence>(); }, 5));
}

}  // namespace
}  // namespace grindle
