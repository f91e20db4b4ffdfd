#pragma once

#include <filesystem>

#include "engine/services/settings_store.h"

namespace grindle {

// What analytics remember from one run to the next: a few values by key, and the events that still
// wait to be sent. Without a folder nothing is kept.
class AnalyticsStore : public SettingsStore {
  public:
    explicit AnalyticsStore(const std::filesystem::path& folder)
        : SettingsStore(folder.empty() ? folder : folder / "analytics.json"),
          eventFolder_(folder.empty() ? folder : folder / "EventPersistence") {}

    const std::filesystem::path& EventFolder() const { return eventFolder_; }

    // Event numbers are counted in memory. This keeps them before any event leaves that, so that no
    // other one ever gets the same; if it fails, none may leave.
    bool KeepEventNumber() { return Save(WaitForDisk::No); }

  private:
    const std::filesystem::path eventFolder_;
};

}  // namespace grindle
