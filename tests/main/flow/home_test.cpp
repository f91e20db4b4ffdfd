// The way through the program, as a player goes it: start, first lesson, menu, match, menu.
#include <gtest/gtest.h>

#include <algorithm>

#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/root/game_config.h"
#include "engine/services/device.h"
#include "foundation/threads/thread.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/dialogs/error_dialog.h"
#include "gameui/guidance/tutorial_tryptic_dialog.h"
#include "gameui/money/currency_reward_dialog.h"
#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "match/level_scene.h"
#include "menus/arenas/main_arena_select_button.h"
#include "menus/main/main_menu.h"
#include "meta/arenas/player_arena_seasons.h"
#include "meta/economy/player_monies.h"
#include "meta/meta_ui.h"
#include "meta/profile/player_played_levels.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

// The block holds the first visit and ends it; the second game then starts from what is left in
// the folder.
TEST(Home, LeadsFromTheLessonToTheMenuAndIntoMatches) {
    const CapturedLog log;
    const TemporaryFolder folder;
    {
        Home home(folder.Path());
        auto* lesson = home.Wait<LevelScene>();
        ASSERT_TRUE(lesson);
        EXPECT_EQ(lesson->World().Setup.Level.id, "learn-zones");
        const int before = home.Profile().Monies.Get(1);
        home.Run(12);
        lesson->World().End();
        home.Run(1);
        // The lesson's reward is in the profile one second after its end, before he has closed the
        // dialog that tells of it.
        EXPECT_EQ(home.Profile().Monies.Get(1), before + 25);
        EXPECT_TRUE(home.Find<CurrencyRewardDialog>()) << "he sees it";
        ASSERT_TRUE(home.Wait<MainMenu>());
        home.Run(0.2);
        EXPECT_TRUE(home.Profile().ArenaSeasons.PlayerSeason()) << "it runs, whatever is in front";
        auto* arena = home.Wait<MainArenaSelectButton>();
        ASSERT_TRUE(arena);
        home.Run(2);
        home.Press(*arena->Button);
        // An explanation may come before the match or not, so it is given two seconds and closed
        // if it appears.
        if (auto* tryptic = home.Wait<TutorialTrypticDialog>(2)) home.Press(*tryptic->closeBtn);
        auto* match = home.Wait<LevelScene>();
        ASSERT_TRUE(match);
        // Tells a match from a lesson, which would be a LevelScene as well.
        EXPECT_TRUE(match->World().Setup.SetupTO.arena());
    }
    // The player comes back as who he was, and needs no lesson any more.
    Home home(folder.Path());
    // Two seconds leave no room for a lesson before the menu.
    ASSERT_TRUE(home.Wait<MainMenu>(2));
    // The finished lesson counts; the match that he left in the middle does not.
    EXPECT_EQ(home.Profile().PlayedLevels.GetNumberOfLevelsPlayed(), 1);
}

// News that have come during the explanation wait until he is back in the menu.
TEST(Home, NothingComesBetweenAnExplanationAndItsLesson) {
    // Made without a path, the game begins in the menu; the tests that pass an empty path begin
    // with the lesson.
    Home home;
    ASSERT_TRUE(home.Wait<MainMenu>());
    home.Run(2);
    const GameConfig& data = home.config.Game.Data();
    home.Get<LoadLevelSignal>().Dispatch(
        LoginMode::Quick,
        {.arena = data.arenas.front().Get(), .levelTemplate = data.GetLevelById("learn-cart")},
        nullptr);
    auto* explanation = home.Wait<TutorialTrypticDialog>();
    ASSERT_TRUE(explanation);
    // Told while the explanation is open, which is the moment that the test is about.
    home.Get<MetaUi>().TellInMenu({"", "The disk is full.", "Continue"});
    home.Run(5);
    home.Press(*explanation->closeBtn);
    int seen = 0;
    ASSERT_TRUE(home.RunUntil([&] {
        // Looks again each time RunUntil asks, so a dialog that came and went on the way would be
        // noticed as well.
        seen += home.Find<BasicDialog>() != nullptr;
        return home.Find<LevelScene>() != nullptr;
    }));
    EXPECT_EQ(seen, 0);
    home.Get<LoadMainMenuSignal>().Dispatch();
    // The news was held back and not lost: it appears once the menu is there.
    EXPECT_TRUE(home.Wait<BasicDialog>());
}

TEST(Home, TheScreenStaysOnInMatchesOnly) {
    const CapturedLog log;
    // Declared before the game, which refers to it until its own end.
    RecordedDevice device;
    Home home(std::filesystem::path{});
    while (!home.scopes.Session()) home.Frame();
    // Put into the session as soon as there is one, so that the requests of the first lesson are
    // already recorded.
    home.scopes.Session()->BindInstance(device).As<Device>();
    const auto isAwake = [&] {
        // Searches from the back, since the latest request is the one that holds. If there was
        // none, the screen counts as free to go dark.
        const auto last = std::ranges::find(device.favours.rbegin(), device.favours.rend(),
                                            "keep awake", &RecordedDevice::Favour::name);
        return last != device.favours.rend() && last->value == 1;
    };
    auto* lesson = home.Wait<LevelScene>();
    ASSERT_TRUE(lesson);
    EXPECT_TRUE(isAwake());
    home.Run(12);
    lesson->World().End();
    ASSERT_TRUE(home.Wait<MainMenu>());
    EXPECT_FALSE(isAwake());
}

// The cover stands at once only where there is nothing to hide yet.
TEST(Home, TheFirstMenuCoversTheLessonBeforeItSlowly) {
    const CapturedLog log;
    Home home(std::filesystem::path{});
    ASSERT_TRUE(home.Wait<LevelScene>());
    home.Get<LoadMainMenuSignal>().Dispatch();
    // Short enough that the cover is still fading in, with the lesson visible beneath it.
    home.Run(0.1);
    const auto cover = home.scopes.App()->Get<RootUI>().Transitions().Show();
    EXPECT_FALSE(cover->FadedIn());
    EXPECT_TRUE(home.Find<LevelScene>());
}

// A fault ends in words and a button, and never in the same fault without end.
TEST(Home, AFaultEndsTheSessionAndItsButtonBeginsAnother) {
    const CapturedLog log;
    Home home(std::filesystem::path{});
    ASSERT_TRUE(home.Wait<LevelScene>());
    // A fault in a thread and one in a tasklet reach the game by different ways, and must end
    // alike.
    for (const bool isInThread : {false, true}) {
        // Weak, so that the test can see the session end without keeping it alive itself.
        const std::weak_ptr<Container> session = home.scopes.Session();
        const auto breakIt = [] { throw Error("It is broken."); };
        if (isInThread) {
            Thread([&](std::stop_token) { breakIt(); }).Join();
        } else {
            home.engine.tasklets.StartTasklet([](auto fault) -> Routine {
                // Waits for a frame first, so that the fault comes from the running game and not
                // from within StartTasklet.
                co_await NextFrame{};
                fault();
            }(breakIt));
        }
        auto* dialog = home.Wait<ErrorDialog>();
        ASSERT_TRUE(dialog);
        // The old session must be gone completely while the dialog is showing; anything still
        // holding it would fail here.
        EXPECT_TRUE(session.expired());
        // Position 0 means that the message begins with these words; what follows them is left
        // open.
        EXPECT_EQ(dialog->messageTxt->Text().find("Something went wrong..."), 0);
        home.Press(*dialog->closeBtn);
        EXPECT_TRUE(home.Wait<LevelScene>());
        EXPECT_FALSE(home.Find<ErrorDialog>());
    }
}

// Only the last fault has a dialog, so one press is enough.
TEST(Home, ASecondFaultTakesThePlaceOfTheFirst) {
    const CapturedLog log;
    Home home;
    ASSERT_TRUE(home.Wait<MainMenu>());
    // The second fault comes while the dialog of the first is still open.
    for (const char* text : {"first", "second"}) {
        home.scopes.App()->Get<ErrorHandling>().ThrowNonCritical(text, 14);
        home.Run(1);
        ASSERT_TRUE(home.Find<ErrorDialog>());
        EXPECT_EQ(home.Find<ErrorDialog>()->messageTxt->Text().find(text), 0);
    }
    home.Press(*home.Find<ErrorDialog>()->closeBtn);
    EXPECT_TRUE(home.Wait<MainMenu>());
    // Were the first dialog still waiting behind the second, it would be found here.
    EXPECT_FALSE(home.Find<ErrorDialog>());
}

}  // namespace
}  // namespace grindle
