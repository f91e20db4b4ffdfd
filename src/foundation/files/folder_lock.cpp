/*
 * Holds an exclusive flock on a file named "lock" in the folder, trying again every 20 ms while
 * another holder has it and patience lasts. Close-on-exec keeps programs started from here from
 * inheriting the descriptor, and the lock with it.
 */
#include "foundation/files/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>

#include <cerrno>
#include <thread>

namespace grindle {

FolderLock::FolderLock(const std::filesystem::path& folder, std::chrono::milliseconds patience) {
    constexpr std::chrono::milliseconds kPause(20);
    if (folder.empty()) return;
    std::error_code ignored;  // whoever writes there will say so
    std::filesystem::create_directories(folder, ignored);
    file_ = FileDescriptor(open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600));
    if (!file_) return;
    const auto isTaken = [&] {
        return flock(file_.Number(), LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    };
    const auto end = std::chrono::steady_clock::now() + patience;
    // The lock is tried before the clock is read, so zero patience still makes one attempt.
    while ((belongsToAnother_ = isTaken()) && std::chrono::steady_clock::now() < end) {
        std::this_thread::sleep_for(kPause);
    }
}

}  // namespace grindle
