#pragma once

#include "social/news/news_feeds_manager.h"

namespace grindle {

class Container;
class DeviceSettings;
class PlayerProfile;
class UserProfile;
struct BrambleNewsFeedStoryData;
struct CharacterCardTemplate;

// A story with what this game adds: who gets to see it, and its heroes.
class NewsStoryHandle : public QZNewsStoryHandle {
  public:
    NewsStoryHandle(QZNewsFeedsManager& parent, const NewsFeedStory& story, PlayerProfile& profile);

    bool ShouldBeVisibleAt(DateTime timeNow, bool showPreviews) const override;
    // The hero whom the story is about; may be null.
    const CharacterCardTemplate* HeroCardTemplate() const;
    // Heroes who stand in the main menu for as long as it is the latest story.
    std::vector<const CharacterCardTemplate*> MainMenuHeroCards() const;

  private:
    PlayerProfile& profile_;
    const BrambleNewsFeedStoryData* data_;
};

// The news of a login session. Developers see what is not out yet.
class NewsFeedsManager : public QZNewsFeedsManager, private SeenStoriesStore {
  public:
    void Inject(Container& session);

  private:
    bool ShowPreviews() const override;
    std::unique_ptr<QZNewsStoryHandle> CreateHandle(const NewsFeedStory& story) override;

    std::string Read() const override;
    void Write(const std::string& ids) override;

    DeviceSettings* device_ = nullptr;
    UserProfile* user_ = nullptr;
};

}  // namespace grindle
