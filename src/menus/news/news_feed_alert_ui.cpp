/*
 * Fills two teasers for the news, each with a story chosen by the news manager, and sends their
 * presses to the provider. Both choose their story once, in OnStart, and do not look for another
 * later.
 */
#include "menus/news/news_feed_alert_ui.h"

#include "engine/container/container.h"
#include "foundation/logging/logger.h"
#include "menus/news/news_feed_ui_provider.h"
#include "meta/news/news_feeds_manager.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

// Uses Find where the rotator below uses Get: newsFeeds_ may stay null here, and OnStart then
// hides the alert.
void NewsFeedAlertUi::Inject(Container& scope) {
    scope.Find(newsFeeds_, provider_);
}

void NewsFeedAlertUi::OnStart() {
    if (!newsFeeds_) {
        Logger::Warn("com.quenzel.newsfeed.QZNewsFeedsManager was not injected.");
        return Object().SetActive(false);
    }
    if (openNewsFeedBtn) openNewsFeedBtn->Clicked.Add(Bind<&NewsFeedAlertUi::OnOpenClicked>(this));
    const QZNewsStoryHandle* popup = triggerPopup ? newsFeeds_->FindStoryToPopupAtStart() : nullptr;
    // Null must not be passed on, as it would open the news without a certain story. The popup
    // comes before the alert's own story and does not depend on it.
    if (popup) provider_->OpenNewsFeedDialog(popup);
    storyShown_ = newsFeeds_->FindStoryToShowInAlert(showOnlyPinned);
    if (!storyShown_) return Object().SetActive(false);
    if (storyUi) storyUi->Populate(*storyShown_);
}

void NewsFeedAlertUi::OnOpenClicked(ButtonSymbol&) {
    provider_->OpenNewsFeedDialog(storyShown_);
}

// --- The teaser

void NewsFeedStoryRotatorUi::Inject(Container& scope) {
    scope.Get(newsFeeds_, provider_);
}

void NewsFeedStoryRotatorUi::OnStart() {
    // Connected before the check below, so the button works even without a view for the story.
    if (gotoNewsBtn) gotoNewsBtn->Clicked.Add(Bind<&NewsFeedStoryRotatorUi::OnNewsClicked>(this));
    if (!newsStoryUi) return;
    const QZNewsStoryHandle* story = newsFeeds_->FindStoryToShowInAlert(false);
    SetActiveIfExists(newsStoryUi, story != nullptr);
    if (story) newsStoryUi->Populate(*story);
}

void NewsFeedStoryRotatorUi::OnNewsClicked(ButtonSymbol&) {
    provider_->OpenNewsFeedDialog(nullptr);
}

}  // namespace grindle
