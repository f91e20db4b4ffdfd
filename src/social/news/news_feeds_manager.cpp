/*
 * Answers which news stories to list, pop up, show in an alert or count as unseen. Handles are
 * built once from the config, sorted by start, and kept; each question walks them anew with the
 * server's current time, so stories come and go without a rebuild. Init has to run first, since
 * the questions reach the config, the clock and the seen stories through what it sets.
 */
#include "social/news/news_feeds_manager.h"

#include <algorithm>
#include <ranges>

namespace grindle {

void QZNewsFeedsManager::Init(QZNewsConfigHandler& newsConfigHandle, const ServerTime& serverTime,
                              SeenStoriesStore& seenStories) {
    newsConfigHandle_ = &newsConfigHandle;
    serverTime_ = &serverTime;
    seenPersistance_.emplace(newsConfigHandle, seenStories);
}

const QZNewsFeedsManager::Handles& QZNewsFeedsManager::EnsureHandles() {
    if (!handles_) handles_ = CreateHandles();
    return *handles_;
}

QZNewsFeedsManager::Handles QZNewsFeedsManager::CreateHandles() {
    using enum NewsFeedStoryStatus;
    Handles handles;
    for (const auto& story : newsConfigHandle_->Data().stories) {
        // Previews are kept whatever ShowPreviews says, as that is asked again with each question
        // while the handles stay.
        if (!story || (story->status != Live && story->status != Preview)) continue;
        handles.push_back(CreateHandle(*story));
    }
    // Stable, so stories with the same start keep the config's order; the reverse walks below then
    // meet the last of them first.
    std::ranges::stable_sort(handles, {}, [](const auto& handle) { return handle->StartTime(); });
    return handles;
}

std::vector<const QZNewsStoryHandle*> QZNewsFeedsManager::FindVisibleNewsFeeds() {
    const DateTime now = serverTime_->GetDate();
    std::vector<const QZNewsStoryHandle*> visible;
    for (const auto& handle : EnsureHandles()) {
        if (handle->ShouldBeVisibleAt(now, ShowPreviews())) visible.push_back(handle.get());
    }
    return visible;
}

const QZNewsStoryHandle* QZNewsFeedsManager::FindStoryToPopupAtStart() {
    const DateTime now = serverTime_->GetDate();
    for (const auto& handle : EnsureHandles() | std::views::reverse) {
        if (!handle->Popup() || !handle->ShouldBeVisibleAt(now, ShowPreviews())) continue;
        // Only the latest visible popup counts: once it is seen, an older unseen one is not
        // offered in its place.
        return handle->StorySeen() ? nullptr : handle.get();
    }
    return nullptr;
}

const QZNewsStoryHandle* QZNewsFeedsManager::FindStoryToShowInAlert(bool pinnedOnly) {
    const DateTime now = serverTime_->GetDate();
    const QZNewsStoryHandle* latest = nullptr;
    for (const auto& handle : EnsureHandles() | std::views::reverse) {
        // The latest visible unpinned story is remembered while the search goes on for a pinned
        // one: with a pinned story from day 1 and an unpinned one from day 3, the pinned one is
        // returned.
        if (!handle->Pinned() && (latest || pinnedOnly)) continue;
        if (!handle->ShouldBeVisibleAt(now, ShowPreviews())) continue;
        if (handle->Pinned()) return handle.get();
        latest = handle.get();
    }
    return latest;
}

int QZNewsFeedsManager::FindNumOfStoriesNotSeen() {
    const DateTime now = serverTime_->GetDate();
    return static_cast<int>(std::ranges::count_if(EnsureHandles(), [&](const auto& handle) {
        return handle->ShouldBeVisibleAt(now, ShowPreviews()) && !handle->StorySeen();
    }));
}

}  // namespace grindle
