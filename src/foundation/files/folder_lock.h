#pragma once

#include <chrono>
#include <filesystem>

#include "foundation/platform/file_descriptor.h"

namespace grindle {

// Keeps a folder for one program at a time, until that has ended, in whatever way. Without a
// folder, and on disks that know no locks, it keeps nobody out.
class FolderLock {
  public:
    // Whoever has the folder may be about to end, so the lock is tried for that long.
    explicit FolderLock(const std::filesystem::path& folder,
                        std::chrono::milliseconds patience = {});

    bool BelongsToAnother() const { return belongsToAnother_; }

  private:
    FileDescriptor file_;
    bool belongsToAnother_ = false;
};

}  // namespace grindle
