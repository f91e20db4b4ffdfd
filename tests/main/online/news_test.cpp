#include <gtest/gtest.h>

#include "config/meta/tutorials.h"
#include "devtools/console/wendle_console.h"
#include "devtools/menus/debug_console_menus.h"
#include "main/support/online_game.h"
#include "menus/news/screen_news_feed.h"
#include "meta/news/news_feeds_manager.h"
#include "meta/profile/player_tutorial.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

// News that the login brings wait until the player has had his first match, and are told once;
// unless a developer wants to see them again.
TEST(OnlineNews, OfTheLoginPopUpOnce) {
    const CapturedLog log;
    TestServices services;
    services.switches.Set("sync=newer:news");
    const TemporaryFolder folder;
    OnlineGame game(services, folder.Path());
    game.speed = 10;
    ASSERT_TRUE(game.ReachMenu());
    EXPECT_EQ(game.config.News.Version(), "newer");
    EXPECT_FALSE(game.Find<ScreenNewsFeed>());

    game.FinishTutorial();
    game.Get<UserProfile>().Save();
    const auto shown = [&] {
        auto* screen = game.Find<ScreenNewsFeed>();
        auto* story = screen ? screen->Object().FindFirst<NewsFeedStoryUi>() : nullptr;
        return story ? story->headerTxt->Text() : "";
    };
    game.Get<LoadMainMenuSignal>().Dispatch();
    EXPECT_TRUE(game.RunUntil([&] { return shown() == "A storm is coming"; }));
    EXPECT_EQ(game.device.NewsStoriesSeen.Get(), "storm");

    Container& app = *game.scopes.App();
    app.Get<DebugConsoleMenus>();
    app.Get<WendleConsole>().Menu.Find("test/ForgetNews")();
    EXPECT_EQ(game.device.NewsStoriesSeen.Get(), "");
    EXPECT_TRUE(game.RunUntil([&] { return !game.Find<ScreenNewsFeed>(); }));
    EXPECT_TRUE(game.RunUntil([&] { return shown() == "A storm is coming"; }));
}

}  // namespace
}  // namespace grindle
