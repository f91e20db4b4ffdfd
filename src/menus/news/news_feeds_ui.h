#pragma once

#include "engine/ui/ui_rect.h"
#include "menus/news/news_feed_story_ui.h"

namespace grindle {

class NewsFeedsManager;
class NewsFeedsUi;

// A story among the others; a press shows it.
class NewsFeedThumbnailUi : public Component {
  public:
    NewsFeedStoryUi* storyUi = nullptr;
    ButtonSymbol* openBtn = nullptr;
    std::vector<SceneObject*> selectedObjects;
    std::vector<SceneObject*> notSelectedObjects;

    void Populate(NewsFeedsUi& parentUi, const QZNewsStoryHandle& story);
    const QZNewsStoryHandle* StoryShown() const { return story_; }
    void SetSelected(bool selected) const;

    void OnStart() override;

    static constexpr auto Fields() {
        using N = NewsFeedThumbnailUi;
        return FieldsOf<&N::storyUi, &N::openBtn, &N::selectedObjects, &N::notSelectedObjects>();
    }

  private:
    void OnOpenButtonClicked(ButtonSymbol& button);

    NewsFeedsUi* parentUi_ = nullptr;
    const QZNewsStoryHandle* story_ = nullptr;
};

// One story large and all of them as thumbnails, the newest first; or a single story with all the
// room for itself.
class NewsFeedsUi : public Component {
  public:
    UiRect* mainStoryArea = nullptr;
    UiRect* singleStoryArea = nullptr;
    NewsFeedThumbnailUi* thumbnailPrototype = nullptr;
    SceneObject* thumbnailsHolder = nullptr;
    SceneObject* noStories = nullptr;  // seen when there are no stories
    bool AutoStart = false;            // whether it fills itself

    // Lists all stories, and shows one; by default the oldest.
    void Populate(const QZNewsStoryHandle* initialStory);
    // Shows a story, which the player has seen from then on.
    void ShowStory(const QZNewsStoryHandle& story);
    void StopCharacterRendering() const;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using N = NewsFeedsUi;
        return FieldsOf<&N::mainStoryArea, &N::singleStoryArea, &N::thumbnailPrototype,
                        &N::thumbnailsHolder, &N::noStories, &N::AutoStart>();
    }

  private:
    bool ShouldUseSingleStoryMode() const { return singleStoryArea && allStories_.size() == 1; }
    void RePopulateThumbnails();
    void PopulateStory(UiRect& area, const QZNewsStoryHandle& story);
    Routine ScrollToSelected() const;

    GameAssetLoader* assets_ = nullptr;
    NewsFeedsManager* newsFeeds_ = nullptr;
    std::vector<const QZNewsStoryHandle*> allStories_;
    std::vector<NewsFeedThumbnailUi*> thumbnails_;
    const QZNewsStoryHandle* storyShown_ = nullptr;
    Weak<NewsFeedStoryUi> currentStory_;
};

}  // namespace grindle
