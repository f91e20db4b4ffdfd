#include "foundation/files/folder_lock.h"

#include <gtest/gtest.h>

#include "support/temporary_folder.h"

namespace grindle {
namespace {

TEST(FolderLockTest, KeepsAFolderForOneUntilHeEnds) {
    const TemporaryFolder folder;
    {
        const FolderLock first(folder / "data");
        EXPECT_FALSE(first.BelongsToAnother());
        EXPECT_TRUE(FolderLock(folder / "data").BelongsToAnother());
        EXPECT_FALSE(FolderLock(folder / "other").BelongsToAnother());
        EXPECT_FALSE(FolderLock({}).BelongsToAnother()) << "guests";
    }
    EXPECT_FALSE(FolderLock(folder / "data").BelongsToAnother());
}

}  // namespace
}  // namespace grindle
