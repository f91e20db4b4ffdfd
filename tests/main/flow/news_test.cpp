/*
 * Plays the news of the main menu as a player meets them: by the story that opens itself, the
 * alert, the teaser and the menu button. The fixture replaces the configured stories with planned
 * ones, and the tests then drive real screens and compare headers, thumbnails and the count of
 * unseen stories. What is marked as seen before the first wait decides whether the big story or
 * the alert comes up.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/ui/controls/scroll_view.h"
#include "foundation/time/server_time.h"
#include "main/support/home.h"
#include "menus/arenas/screen_arenas.h"
#include "menus/heroes/screen_heroes.h"
#include "menus/news/news_feed_alert_ui.h"
#include "menus/news/screen_news_feed.h"
#include "meta/news/news_feeds_manager.h"
#include "peers/web/planned_news.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

struct News : Home {
    News() {
        // The old stories are cleared first, since the tests count on the planned ones alone, such
        // as three thumbnails for a newcomer. The plan is made around the present server time.
        NewsConfig stories = config.News.Data();
        stories.stories.clear();
        PlanNews(stories, ServerTime::NowMs());
        config.News.Set(stories.ToBytes());
    }
    int NotSeen() { return Get<NewsFeedsManager>().FindNumOfStoriesNotSeen(); }
    // The story that is shown large.
    NewsFeedStoryUi* Shown() {
        // Null while the news screen is not open. Header() turns that into an empty text, so a
        // comparison fails instead of reading through a null pointer.
        auto* screen = Find<ScreenNewsFeed>();
        return screen ? screen->content->mainStoryArea->Object().FindFirst<NewsFeedStoryUi>()
                      : nullptr;
    }
    std::string Header() { return Shown() ? Shown()->headerTxt->Text() : ""; }
    std::vector<NewsFeedThumbnailUi*> Thumbnails() {
        std::vector<NewsFeedThumbnailUi*> all;
        // Needs an open news screen, so wait for ScreenNewsFeed before calling this.
        Find<ScreenNewsFeed>()->Object().FindAll(all);
        return all;
    }
};

// A story that nobody should miss opens by itself, once. The others wait, and the badge counts
// them.
TEST(NewsFlow, AStoryPopsUpAndLeadsOn) {
    const CapturedLog log;
    News home;
    ASSERT_TRUE(home.Wait<ScreenNewsFeed>());
    EXPECT_EQ(home.Header(), "A storm is coming");
    EXPECT_FALSE(home.Shown()->ctaBtn->Object().Active()) << "it leads nowhere";
    // Three stories are visible and the open one counts as seen, which leaves 3 - 1 = 2. Opening
    // the last thumbnail below brings it to 1.
    EXPECT_EQ(home.NotSeen(), 2) << "that for veterans is not for a newcomer";

    const auto thumbnails = home.Thumbnails();
    ASSERT_EQ(thumbnails.size(), 3u);
    EXPECT_TRUE(thumbnails[0]->selectedObjects[0]->Active()) << "the newest comes first";
    home.Press(*thumbnails[2]->openBtn);
    home.Run(0.5);
    EXPECT_EQ(home.Header(), "Sela is here");
    EXPECT_FALSE(thumbnails[0]->selectedObjects[0]->Active());
    EXPECT_TRUE(thumbnails[2]->selectedObjects[0]->Active());
    EXPECT_TRUE(home.Shown()->portraitView->Object().Active());
    EXPECT_EQ(home.NotSeen(), 1);
    EXPECT_FALSE(home.Find<ScreenHeroes>()) << "nothing happens before the button is pressed";
    home.Press(*home.Shown()->ctaBtn);
    EXPECT_TRUE(home.Wait<ScreenHeroes>());

    home.Get<LoadMainMenuSignal>().Dispatch();
    home.Run(3);
    ASSERT_TRUE(home.Wait<NewsFeedAlertUi>()) << "the arenas, as the storm was seen";
}

// The alert opens its own story, also where another one is open. The teaser lets the screen choose.
TEST(NewsFlow, AlertAndTeaserOpenTheNews) {
    const CapturedLog log;
    News home;
    // With the storm marked as seen before any waiting, it does not open by itself, and the alert
    // for the fair can come up over the arenas.
    home.device.NewsStoriesSeen.Set("storm");
    auto* alert = home.Wait<NewsFeedAlertUi>();
    ASSERT_TRUE(alert);
    EXPECT_EQ(alert->storyUi->thumbnailTxt->Text(), "The fair is in town");
    const auto* arenas = home.Find<ScreenArenas>();
    EXPECT_EQ(arenas->heroRender->camViewImg->lightRoom->content->Children()[0]->name, "gardener")
        << "Odo goes to the fair";
    home.Press(*alert->openNewsFeedBtn);
    ASSERT_TRUE(home.Wait<ScreenNewsFeed>());
    EXPECT_EQ(home.Header(), "The fair");
    const auto stories = home.Get<NewsFeedsManager>().FindVisibleNewsFeeds();
    // This list ends with the storm, while the row of thumbnails begins with it: the two run in
    // opposite directions.
    home.Find<MainMenu>()->Goto(MenuPlace::News, stories.back());
    home.Run(0.5);
    EXPECT_EQ(home.Header(), "A storm is coming");

    home.Press(*home.Find<MainMenu>()->arenasButton);
    auto* teaser = home.Wait<NewsFeedStoryRotatorUi>();
    ASSERT_TRUE(teaser);
    teaser->gotoNewsBtn->OnClick({});  // it may be scrolled away
    ASSERT_TRUE(home.Wait<ScreenNewsFeed>());
    EXPECT_EQ(home.Header(), "Sela is here") << "the oldest";
}

// The screen begins with the oldest story, the last of a row that is longer than the screen.
TEST(NewsFlow, TheStoryThatIsShownIsSeenAmongManyOthers) {
    const CapturedLog log;
    News home;
    home.device.NewsStoriesSeen.Set("storm");
    NewsConfig many = home.config.News.Data();
    // Fills the list up to 20 with copies of the last planned story, to make the row too long for
    // the screen.
    many.stories.resize(20, many.stories.back());
    home.config.News.Set(many.ToBytes());
    ASSERT_TRUE(home.Wait<ScreenArenas>());
    home.Press(*home.Find<MainMenu>()->newsButton);
    ASSERT_TRUE(home.Wait<ScreenNewsFeed>());
    home.Run(0.5);
    const NewsFeedThumbnailUi* last = home.Thumbnails().back();
    EXPECT_TRUE(last->selectedObjects[0]->Active());
    // The row must have scrolled to its far end, 1, or the selected thumbnail would be out of
    // sight.
    EXPECT_FLOAT_EQ(GetComponentInParents<ScrollView>(last->Object(), false)->Position().x, 1);
}

}  // namespace
}  // namespace grindle
