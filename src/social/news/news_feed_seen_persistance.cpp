/*
 * Keeps the ids of seen stories in memory and mirrors them as one line in the store. The line is
 * read once, on first use, and ids that the config does not know are left out; marking a new story
 * writes the whole list back.
 */
#include "social/news/news_feed_seen_persistance.h"

#include "foundation/utils/lists.h"
#include "social/news/news_story_handle.h"

namespace grindle {
namespace {

constexpr char kSeparator = '|';

std::string Join(const std::vector<std::string>& ids) {
    std::string joined;
    for (const std::string& id : ids) joined += (joined.empty() ? "" : "|") + id;
    return joined;
}

}  // namespace

void QZNewsFeedSeenPersistance::EnsureLoaded() {
    if (std::exchange(isLoaded_, true)) return;
    const std::string ids = store_.Read();
    for (size_t start = 0; start < ids.size();) {
        // The last id has no separator behind it, so npos is cut to the size: "a|b" gives 0 to 1,
        // then 2 to 3, and start 4 ends the loop.
        const size_t end = std::min(ids.find(kSeparator, start), ids.size());
        const std::string id = ids.substr(start, end - start);
        if (!id.empty() && config_.Data().GetStoryById(id)) seen_.push_back(id);
        start = end + 1;
    }
}

bool QZNewsFeedSeenPersistance::WasStorySeen(const QZNewsStoryHandle& story) {
    EnsureLoaded();
    return Contains(seen_, story.Id());
}

void QZNewsFeedSeenPersistance::MarkStorySeen(const QZNewsStoryHandle& story) {
    // This check also loads the stored ids; without it the write below would replace them with
    // this one alone.
    if (WasStorySeen(story)) return;
    seen_.push_back(story.Id());
    store_.Write(Join(seen_));
}

}  // namespace grindle
