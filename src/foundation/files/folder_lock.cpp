#include "foundation/files/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>

#include <cerrno>

namespace grindle {

FolderLock::FolderLock(const std::filesystem::path& folder) {
    if (folder.empty()) return;
    std::error_code ignored;  // whoever writes there will say so
    std::filesystem::create_directories(folder, ignored);
    file_ = FileDescriptor(open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600));
    if (!file_) return;
    belongsToAnother_ = flock(file_.Number(), LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

}  // namespace grindle
