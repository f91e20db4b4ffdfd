#pragma once

#include <string>

#include "config/social/news.h"
#include "foundation/core/live.h"

namespace grindle {

class QZNewsFeedsManager;

// A story as the player gets to see it: in his language, and where that says nothing, in English.
class QZNewsStoryHandle : public Live {
  public:
    static constexpr std::string_view FallbackLanguage = "en";

    QZNewsStoryHandle(QZNewsFeedsManager& parent, const NewsFeedStory& story)
        : parent_(parent), story_(story) {}

    const std::string& Id() const { return story_.id; }
    bool Popup() const { return story_.popup; }
    bool Pinned() const { return story_.pinned; }
    DateTime StartTime() const { return story_.startTime(); }
    DateTime EndTime() const { return story_.endTime(); }
    bool StorySeen() const;

    // Whether the story can be seen at a time. Both ends of its own are part of it.
    virtual bool ShouldBeVisibleAt(DateTime timeNow, bool showPreviews) const;
    // How the story looks. What neither the news nor the packaged ones know looks like "default";
    // null when not even that is there.
    const NewsFeedTemplate* GetDisplayTemplate() const;

    const std::string& HeaderText() const { return Text(&NewsFeedStoryItem::headerText); }
    const std::string& BodyText() const { return Text(&NewsFeedStoryItem::bodyText); }
    const std::string& ThumbnailText() const { return Text(&NewsFeedStoryItem::thumbnailText); }
    const std::string& CallToActionBtnText() const {
        return Text(&NewsFeedStoryItem::callToActionButtonText);
    }
    const List<std::string>& CallToActionMacros() const;
    const ScenoAsset* StoryImageAsset() const { return Asset(&NewsFeedStoryItem::storyImageAsset); }
    const ScenoAsset* ThumbnailImageAsset() const {
        return Asset(&NewsFeedStoryItem::thumbnailImageAsset);
    }

  private:
    using AssetGetter = const ScenoAsset* (NewsFeedStoryItem::*)() const;

    // The story's texts in the player's language.
    const NewsFeedStoryItem& Primary() const;
    const NewsFeedStoryItem& Default() const;
    const NewsFeedStoryItem* FindItem(std::string_view languageCode) const;
    const std::string& Text(std::string NewsFeedStoryItem::*field) const;
    const ScenoAsset* Asset(AssetGetter getter) const;

    QZNewsFeedsManager& parent_;
    const NewsFeedStory& story_;
};

}  // namespace grindle
