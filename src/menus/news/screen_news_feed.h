#pragma once

#include "gameui/screens/screen_base.h"
#include "menus/news/news_feeds_ui.h"

namespace grindle {

// The news, in the main menu.
class ScreenNewsFeed : public ScreenBase {
  public:
    NewsFeedsUi* content = nullptr;

    void SetCustomScreenLaunchData(const ScreenLaunchData& data) override;
    void Remove(ScreenOutroDirection direction) override;

    void OnStart() override;

    static constexpr auto Fields() {
        return FieldsOf<&ScreenNewsFeed::content>(ScreenBase::Fields());
    }

  private:
    const QZNewsStoryHandle* initialStory_ = nullptr;
    bool started_ = false;
};

}  // namespace grindle
