/*
 * Runs the news screen: a row of thumbnails and one large story, or a single story in an area of
 * its own. Populate fetches the stories, rebuilds the row, shows one story and then scrolls to its
 * thumbnail. A press on a thumbnail comes back through ShowStory, which marks the story as seen,
 * replaces the large view and updates the selection. Stories are compared by address throughout,
 * so the same handles have to be used everywhere.
 */
#include "menus/news/news_feeds_ui.h"

#include <algorithm>
#include <ranges>

#include "app/assets/game_asset_loader.h"
#include "engine/ui/controls/scroll_view.h"
#include "foundation/logging/logger.h"
#include "meta/news/news_feeds_manager.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/root/stretch.h"

namespace grindle {

void NewsFeedThumbnailUi::OnStart() {
    if (openBtn) openBtn->Clicked.Add(Bind<&NewsFeedThumbnailUi::OnOpenButtonClicked>(this));
}

void NewsFeedThumbnailUi::Populate(NewsFeedsUi& parentUi, const QZNewsStoryHandle& story) {
    parentUi_ = &parentUi;
    story_ = &story;
    if (storyUi) storyUi->Populate(story);
}

void NewsFeedThumbnailUi::SetSelected(bool selected) const {
    SetAllActive(selected, selectedObjects);
    SetAllActive(!selected, notSelectedObjects);
    // Only the selected story can have just become seen, so the others need no update.
    if (selected && storyUi) storyUi->UpdateSeen();
}

void NewsFeedThumbnailUi::OnOpenButtonClicked(ButtonSymbol&) {
    if (parentUi_) parentUi_->ShowStory(*story_);
}

// --- The whole screen

void NewsFeedsUi::OnCreate() {
    HideIfParented(thumbnailPrototype);
}

void NewsFeedsUi::Inject(Container& scope) {
    scope.Get(assets_, newsFeeds_);
}

void NewsFeedsUi::OnStart() {
    if (AutoStart) Populate(newsFeeds_->FindStoryToShowInAlert(false));
}

void NewsFeedsUi::Populate(const QZNewsStoryHandle* initialStory) {
    // Has to come first: the size of this list decides between single story mode and the row.
    allStories_ = newsFeeds_->FindVisibleNewsFeeds();
    SetActiveIfExists(noStories, allStories_.empty() && !initialStory);
    // The thumbnails must exist before ShowStory, which selects one of them.
    RePopulateThumbnails();
    // Otherwise ShowStory would return early for the story it showed last, and the new thumbnails
    // would have no selection.
    storyShown_ = nullptr;
    if (!initialStory && !allStories_.empty()) initialStory = allStories_.front();
    if (initialStory) ShowStory(*initialStory);
    StartRoutine(ScrollToSelected());
}

// The oldest story is the last of its row, which may be longer than the screen is wide.
Routine NewsFeedsUi::ScrollToSelected() const {
    co_await NextFrame{};  // until then the row has no width
    auto* row =
        thumbnailsHolder ? GetComponentInParents<ScrollView>(*thumbnailsHolder, false) : nullptr;
    const auto selected =
        std::ranges::find(thumbnails_, storyShown_, &NewsFeedThumbnailUi::StoryShown);
    // Also ends here when there are no thumbnails, before size() - 1 below could wrap around.
    if (!row || selected == thumbnails_.end()) co_return;
    const auto before = static_cast<float>(selected - thumbnails_.begin());
    const auto others = static_cast<float>(std::max<size_t>(thumbnails_.size() - 1, 1));
    // Goes from 0 at the first thumbnail to 1 at the last: the fourth of five gives 3 / 4 = 0.75.
    // A lone one gives 0 / 1 = 0.
    row->SetPosition({before / others, 1});
}

void NewsFeedsUi::RePopulateThumbnails() {
    if (!thumbnailsHolder || !thumbnailPrototype) return;
    for (NewsFeedThumbnailUi* thumbnail : thumbnails_) thumbnail->Object().Destroy();
    thumbnails_.clear();
    // Checked after the old row is gone, so a change to a single story leaves no thumbnails
    // behind.
    if (ShouldUseSingleStoryMode()) return;
    for (const QZNewsStoryHandle* story : allStories_ | std::views::reverse) {
        auto* thumbnail = assets_->InstantiateInjected(thumbnailPrototype, thumbnailsHolder);
        thumbnail->Populate(*this, *story);
        // OnCreate may have hidden the prototype that this is a copy of.
        thumbnail->Object().SetActive(true);
        thumbnails_.push_back(thumbnail);
    }
}

void NewsFeedsUi::ShowStory(const QZNewsStoryHandle& story) {
    if (&story == storyShown_) return;
    storyShown_ = &story;
    // Has to precede the loop below, where SetSelected asks whether the story was seen.
    newsFeeds_->SeenPersistance().MarkStorySeen(story);
    UiRect* area = ShouldUseSingleStoryMode() ? singleStoryArea : mainStoryArea;
    if (area) PopulateStory(*area, story);
    for (NewsFeedThumbnailUi* thumbnail : thumbnails_) {
        thumbnail->SetSelected(thumbnail->StoryShown() == &story);
    }
}

void NewsFeedsUi::PopulateStory(UiRect& area, const QZNewsStoryHandle& story) {
    // Clears both areas, as the last story may have been shown in the other mode.
    for (UiRect* each : {mainStoryArea, singleStoryArea}) {
        if (each) DestroyChildren(&each->Object(), true);
    }
    // Forgets the old view even if no new one can be made; StopCharacterRendering then does
    // nothing.
    currentStory_ = {};
    const NewsFeedTemplate* look = story.GetDisplayTemplate();
    auto* view =
        look ? assets_->LoadAndInstantiate<NewsFeedStoryUi>(look->feedPrototype(), &area.Object())
             : nullptr;
    if (!view) return Logger::Warn("There is nothing to show a story with:", story.Id());
    StretchToParent(*view->Object().Get<UiRect>());
    view->Populate(story);
    currentStory_ = view;
}

void NewsFeedsUi::StopCharacterRendering() const {
    if (currentStory_) currentStory_->StopCharacterRendering();
}

}  // namespace grindle
