#pragma once

#include "menus/news/news_feed_story_ui.h"

namespace grindle {

class NewsFeedsManager;

// Tells of the one story that matters most, which a press opens. Without one it is hidden.
class NewsFeedAlertUi : public Component {
  public:
    NewsFeedStoryUi* storyUi = nullptr;
    ButtonSymbol* openNewsFeedBtn = nullptr;
    bool triggerPopup = false;  // also opens the news by itself, for menus that do not
    bool showOnlyPinned = false;

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using N = NewsFeedAlertUi;
        return FieldsOf<&N::storyUi, &N::openNewsFeedBtn, &N::triggerPopup, &N::showOnlyPinned>();
    }

  private:
    void OnOpenClicked(ButtonSymbol& button);

    NewsFeedsManager* newsFeeds_ = nullptr;
    NewsFeedUiProvider* provider_ = nullptr;
    const QZNewsStoryHandle* storyShown_ = nullptr;
};

// Shows the same story where there is room for more of it. A press leads to all the news.
class NewsFeedStoryRotatorUi : public Component {
  public:
    NewsFeedStoryUi* newsStoryUi = nullptr;
    ButtonSymbol* gotoNewsBtn = nullptr;

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using N = NewsFeedStoryRotatorUi;
        return FieldsOf<&N::newsStoryUi, &N::gotoNewsBtn>();
    }

  private:
    void OnNewsClicked(ButtonSymbol& button);

    NewsFeedsManager* newsFeeds_ = nullptr;
    NewsFeedUiProvider* provider_ = nullptr;
};

}  // namespace grindle
