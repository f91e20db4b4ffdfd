#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/time/server_time.h"
#include "social/news/news_feed_seen_persistance.h"
#include "social/news/news_story_handle.h"

namespace grindle {

// Which news there are for the player, now. Stories count as they stood when somebody first asked;
// the next login session sees newer ones.
class QZNewsFeedsManager : public Live {
  public:
    // The language of the items that stories show; where there is none, they are in English.
    std::string LanguageCode;

    void Init(QZNewsConfigHandler& newsConfigHandle, const ServerTime& serverTime,
              SeenStoriesStore& seenStories);

    // All stories that can be seen now, the one that began first in front.
    std::vector<const QZNewsStoryHandle*> FindVisibleNewsFeeds();
    // The latest story, for the start; null when there is none, or when it was seen.
    const QZNewsStoryHandle* FindStoryToPopupAtStart();
    // The latest pinned story, else the latest of all.
    const QZNewsStoryHandle* FindStoryToShowInAlert(bool pinnedOnly);
    int FindNumOfStoriesNotSeen();

    QZNewsConfigHandler& NewsConfigHandle() const { return *newsConfigHandle_; }
    QZNewsFeedSeenPersistance& SeenPersistance() { return *seenPersistance_; }

  protected:
    // Whether stories that are not out yet are seen.
    virtual bool ShowPreviews() const { return false; }
    virtual std::unique_ptr<QZNewsStoryHandle> CreateHandle(const NewsFeedStory& story) {
        return std::make_unique<QZNewsStoryHandle>(*this, story);
    }

  private:
    using Handles = std::vector<std::unique_ptr<QZNewsStoryHandle>>;

    // All stories that may ever be seen, by their start.
    const Handles& EnsureHandles();
    Handles CreateHandles();

    QZNewsConfigHandler* newsConfigHandle_ = nullptr;
    const ServerTime* serverTime_ = nullptr;
    std::optional<QZNewsFeedSeenPersistance> seenPersistance_;
    std::optional<Handles> handles_;
};

}  // namespace grindle
