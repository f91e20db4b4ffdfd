#include "menus/news/screen_news_feed.h"

namespace grindle {

void ScreenNewsFeed::SetCustomScreenLaunchData(const ScreenLaunchData& data) {
    const auto* story = std::get_if<const QZNewsStoryHandle*>(&data);
    initialStory_ = story ? *story : nullptr;
    if (started_ && initialStory_) content->ShowStory(*initialStory_);
}

void ScreenNewsFeed::OnStart() {
    started_ = true;
    content->Populate(initialStory_);
}

// The hero of a story is taken away first: he would be drawn until the screen has left.
void ScreenNewsFeed::Remove(ScreenOutroDirection direction) {
    content->StopCharacterRendering();
    ScreenBase::Remove(direction);
}

}  // namespace grindle
