// Somebody who goes through the game by Enter and Escape, and strikes them too often.
#include <gtest/gtest.h>

#include "gameui/guidance/tutorial_tryptic_dialog.h"
#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "main/support/newcomer.h"
#include "match/ending/round_ended_dialog.h"
#include "match/ending/round_ending_screen.h"
#include "match/level_scene.h"
#include "menus/social/side_bar_dragger.h"
#include "simulation/core/world.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// Strikes Enter and Escape at the first start, in the menu, after a match and over the open
// drawer, and checks where the game has got to. Strike holds the key for one frame and then lets
// 0.15 seconds pass, so several strokes fall into a single change of scene. The tests then look
// for the scene or dialog that should be there, and in places also check that the input is not
// locked.
void Strike(PlayedGame& game, Key key, int times = 1) {
    for (int i = 0; i < times; ++i) {
        game.Hold(key, true);
        game.Frame();
        game.Hold(key, false);
        game.Run(0.15);
    }
}

// Escape is struck at the first start, as one does to skip a film.
TEST(Keys, EscapeAtTheFirstStartDoesNotCallOffTheLesson) {
    const CapturedLog log;
    PlayedGame newcomer({.signsIn = true});
    newcomer.Begin();
    // The time is only counted here, 0.2 for each stroke, so about 200 strokes are made before the
    // test gives up.
    for (double time = 0; time < 40 && !newcomer.Find<LevelScene>(); time += 0.2) {
        Strike(newcomer, Key::Escape);
    }
    EXPECT_TRUE(newcomer.Find<LevelScene>());
}

TEST(Keys, EnterLeadsIntoAMatchHoweverOftenItIsStruck) {
    const CapturedLog log;
    Home player;
    ASSERT_TRUE(player.Wait<MainMenu>());
    Strike(player, Key::Enter, 3);
    // This condition also plays: while the level is awaited it closes the card that explains it,
    // once that has come in. The level counts only when the transition is over, too.
    const auto isThere = [&] {
        auto* card = player.Find<TutorialTrypticDialog>();
        if (card && card->HasComeIn()) Strike(player, Key::Enter);
        return player.Find<LevelScene>() && !player.Ui().Transitions().Transitioning();
    };
    EXPECT_TRUE(player.RunUntil(isThere));
}

TEST(Keys, EnterLeadsToTheNextMatchHoweverOftenItIsStruck) {
    const CapturedLog log;
    Newcomer player("scrapyard");
    ASSERT_TRUE(player.RunUntil([&] { return player.Find<LevelScene>(); }));
    player.Run(8);
    player.World().End();
    ASSERT_TRUE(player.RunUntil([&] { return player.Find<RoundEndingScreen>(); }));
    player.Run(1);
    // Becomes empty when the old scene is destroyed, which tells the next match from the last one.
    const Weak<LevelScene> last = player.Find<LevelScene>();
    Strike(player, Key::Enter, 3);
    // The old scene has to go first, or the search in the next line would find it and be content
    // at once.
    ASSERT_TRUE(player.RunUntil([&] { return !last; }));
    ASSERT_TRUE(player.RunUntil([&] { return player.Find<LevelScene>(); })) << "not to the menu";
    EXPECT_FALSE(player.World().HasEnded());
}

// Who still fights for his life with both hands reads how it ended.
TEST(Keys, NobodyStrikesPastTheResult) {
    const CapturedLog log;
    for (const Key key : {Key::Enter, Key::Escape}) {
        Newcomer player("scrapyard");
        ASSERT_TRUE(player.RunUntil([&] { return player.Find<LevelScene>(); }));
        player.Run(8);
        player.World().End();
        bool hasRead = false;
        while (!player.Find<RoundEndingScreen>()) {
            // Checked before each stroke, and a failure leaves the test, so the loop cannot go on
            // after a stroke that has led out of the match.
            ASSERT_TRUE(player.Find<LevelScene>() && !player.Ui().InteractionLocked());
            // Remembered over the rounds, since the dialog may be gone again when the loop ends.
            hasRead |= player.Find<RoundEndedDialog>() != nullptr;
            Strike(player, key);
        }
        EXPECT_TRUE(hasRead);
    }
}

TEST(Keys, WhoIsInTheDrawerStartsNoMatch) {
    const CapturedLog log;
    Home player;
    ASSERT_TRUE(player.Wait<MainMenu>());
    auto* drawer = player.Find<SideBarDragger>();
    ASSERT_TRUE(drawer);
    drawer->Open();
    player.Run(1);
    // The same three strokes lead from the bare menu into a match.
    Strike(player, Key::Enter, 3);
    player.Run(1);
    EXPECT_TRUE(drawer->IsOpen());
    EXPECT_FALSE(player.Ui().InteractionLocked());
    Strike(player, Key::Escape);
    EXPECT_FALSE(drawer->IsOpen());
}

}  // namespace
}  // namespace grindle
