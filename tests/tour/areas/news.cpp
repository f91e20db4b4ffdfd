/*
 * Puts the news on screen for the tour: the whole feed, a feed of one story, the story an alert
 * would show, and the arenas with their teaser. The openers sign in, plan the stories and then
 * load the menu, in that order, so that the menu starts with the planned stories. A plan replaces
 * the news in the program's shared config for as long as the stage holds it.
 */
#include "app/settings/device_settings.h"
#include "config/social/news_config_handler.h"
#include "engine/ui/controls/scroll_view.h"
#include "menus/main/main_menu.h"
#include "menus/menu_loader.h"
#include "menus/news/news_feed_alert_ui.h"
#include "meta/news/news_feeds_manager.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "tour/tour.h"

namespace grindle {
namespace {

// Puts the packaged news back, once the screen is gone.
struct PlannedNews {
    PlannedNews(QZNewsConfigHandler& shown, const NewsConfig& stories) : news(shown) {
        news.Set(stories.ToBytes());
    }
    ~PlannedNews() { news.Reload(); }
    QZNewsConfigHandler& news;
};

std::string Repeat(std::string_view words, int times) {
    std::string text;
    for (int i = 0; i < times; ++i) text += words;
    return text;
}

// Makes a story longer than anybody would write, and full of markup.
void Exaggerate(NewsFeedStoryItem& item) {
    // Each text leaves a tag open and opens it again on every repeat: the header ends with 8 open
    // i tags, the body with 60 open b tags.
    item.headerText = Repeat("<b>WWWWWWWWWW <i>WWW</b> ", 8);
    item.bodyText = Repeat("<color=#FF0000>MMMMMM</color> <b>MMM MMMMMMMM ", 60);
    item.thumbnailText = Repeat("<b>WWWWWW <i>WWWW ", 8);
    item.callToActionButtonText = Repeat("<b>WWWW WWW ", 12);
}

// Plans the first stories of the game's own, or twelve that say too much.
void Plan(TourStage& stage, TourData data, size_t count) {
    stage.program.device.NewsStoriesSeen.Set("");
    NewsConfig news = stage.program.config.News.BakedConfig();
    if (data == TourData::None) news.stories.clear();
    if (data == TourData::Most) {
        // Brings the list to exactly twelve, by repeating the last story or cutting the rest, so
        // at least one packaged story must exist. The ids 0 to 11 then tell the repeated stories
        // apart.
        news.stories.resize(12, news.stories.back());
        for (size_t i = 0; i < news.stories.size(); ++i) {
            news.stories[i]->id = std::to_string(i);
            Exaggerate(*news.stories[i]->items[0]);
        }
    }
    // This only cuts: a count of 1 turns twelve stories into one, while an empty plan stays empty.
    if (news.stories.size() > count) news.stories.resize(count);
    // The stage has to hold this, since its destructor reloads the news; a local would undo the
    // plan before the menu opens.
    stage.held.push_back(std::make_shared<PlannedNews>(stage.program.config.News, news));
}

void OpenMenu(TourStage& stage, TourData data, size_t count) {
    stage.SignIn(data);
    Plan(stage, data, count);
    stage.program.scopes.App()->Get<MenuLoader>().Load();
}
void OpenNews(TourStage& stage, TourData data, size_t count) {
    OpenMenu(stage, data, count);
    // The menu needs some frames before MainMenu can be found, and the result is used without a
    // check.
    stage.Run(0.5);
    stage.Ui().GameUi().Object().FindFirst<MainMenu>()->Goto(MenuPlace::News, {});
}

void OpenAll(TourStage& stage, TourData data) {
    OpenNews(stage, data, 12);
}
void OpenSingle(TourStage& stage, TourData data) {
    OpenNews(stage, data, 1);
}
// The newest story, about a hero.
void OpenHero(TourStage& stage, TourData data) {
    OpenMenu(stage, data, 12);
    stage.Run(0.5);
    auto& news = stage.Session().Get<NewsFeedsManager>();
    // Without a story to show, the tour stays on the main menu.
    if (const QZNewsStoryHandle* latest = news.FindStoryToShowInAlert(false)) {
        stage.Ui().GameUi().Object().FindFirst<MainMenu>()->Goto(MenuPlace::News, latest);
    }
}
// The alert and the teaser of the news among the arenas.
void OpenArenas(TourStage& stage, TourData data) {
    OpenMenu(stage, data, 12);
    stage.Run(1.5);
    auto* teaser = stage.Ui().GameUi().Object().FindFirst<NewsFeedStoryRotatorUi>();
    if (teaser) GetComponentInParents<ScrollView>(teaser->Object(), false)->SetPosition({1, 1});
}

const TourArea kArea("news", {{"all", OpenAll, 1.5},
                              {"single", OpenSingle, 1.5},
                              {"hero", OpenHero, 1.5},
                              {"arenas", OpenArenas, 0.5}});

}  // namespace
}  // namespace grindle
