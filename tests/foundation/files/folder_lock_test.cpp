/*
 * Checks that a lock on a folder shuts out a second one until the first is destroyed, even within
 * one process.
 */
#include "foundation/files/folder_lock.h"

#include <gtest/gtest.h>

#include <chrono>
#include <optional>

#include "foundation/threads/thread.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

TEST(FolderLockTest, KeepsAFolderForOneUntilHeEnds) {
    const TemporaryFolder folder;
    {
        const FolderLock first(folder / "data");
        EXPECT_FALSE(first.BelongsToAnother());
        // A temporary lock ends with its statement, so it does not disturb the next check.
        EXPECT_TRUE(FolderLock(folder / "data").BelongsToAnother());
        EXPECT_FALSE(FolderLock(folder / "other").BelongsToAnother());
        EXPECT_FALSE(FolderLock({}).BelongsToAnother()) << "guests";
    }
    EXPECT_FALSE(FolderLock(folder / "data").BelongsToAnother());
}

// The program that has the folder is about to end.
TEST(FolderLockTest, WaitsForWhoIsLeaving) {
    const TemporaryFolder folder;
    std::optional<FolderLock> first(folder.Path());
    // The lock is already held when the thread starts, so the one below has to wait for its
    // release.
    const Thread leaving([&](const std::stop_token&) {
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        first.reset();
    });
    // The 20 seconds are a limit far above the 100 milliseconds needed.
    EXPECT_FALSE(FolderLock(folder.Path(), std::chrono::seconds(20)).BelongsToAnother());
}

}  // namespace
}  // namespace grindle
