#pragma once

#include <string>
#include <vector>

#include "config/social/news_config_handler.h"

namespace grindle {

class QZNewsStoryHandle;

// Where a device keeps one line of text from one run to the next.
class SeenStoriesStore {
  public:
    virtual ~SeenStoriesStore() = default;
    virtual std::string Read() const = 0;
    virtual void Write(const std::string& ids) = 0;
};

// Remembers which stories the player has seen: "story-1|story-2". Stories that are gone are
// forgotten with the next one that he sees.
class QZNewsFeedSeenPersistance {
  public:
    QZNewsFeedSeenPersistance(QZNewsConfigHandler& config, SeenStoriesStore& store)
        : config_(config), store_(store) {}

    bool WasStorySeen(const QZNewsStoryHandle& story);
    void MarkStorySeen(const QZNewsStoryHandle& story);
    // Forgets what was seen; the next session shows that.
    void DebugResetSeen() { store_.Write({}); }

  private:
    void EnsureLoaded();

    QZNewsConfigHandler& config_;
    SeenStoriesStore& store_;
    std::vector<std::string> seen_;
    bool isLoaded_ = false;
};

}  // namespace grindle
