/*
 * Turns requests from the news widgets into a signal to change the tab or into macros to run.
 */
#include "menus/news/news_feed_ui_provider.h"

#include "app/macros/macros_runner.h"
#include "app/scopes/scopes.h"
#include "app/signals/goto_tab_signal.h"
#include "social/news/news_story_handle.h"

namespace grindle {

void NewsFeedUiProvider::Inject(Container& session) {
    session.Get(scopes_, macros_);
}

void NewsFeedUiProvider::OpenNewsFeedDialog(const QZNewsStoryHandle* initialStory) const {
    // Without a scene scope, or without this signal in it, the request is dropped silently.
    auto* gotoTab = scopes_->HasScene() ? scopes_->Scene()->Find<GotoTabSignal>() : nullptr;
    if (!gotoTab) return;
    // Empty launch data leaves the choice of the story to the receiver.
    gotoTab->Dispatch(MenuPlace::News,
                      initialStory ? ScreenLaunchData(initialStory) : ScreenLaunchData());
}

void NewsFeedUiProvider::ExecuteCallToActionMacroFor(const QZNewsStoryHandle& story) const {
    const List<std::string>& macros = story.CallToActionMacros();
    macros_->Execute({macros.begin(), macros.end()});
}

}  // namespace grindle
