/*
 * Checks that a write replaces a file as a whole or leaves the old one, in plain use, under a file
 * size limit and when the writing process is killed. The tests work in temporary folders, read the
 * result back with ReadWholeFile and count directory entries to see that no helper file stays
 * behind.
 */
#include "foundation/files/write_file_safely.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <thread>

#include "support/temporary_folder.h"

namespace grindle {
namespace {

using Bytes = std::vector<uint8_t>;

size_t FilesIn(const std::filesystem::path& folder) {
    return static_cast<size_t>(std::distance(std::filesystem::directory_iterator(folder), {}));
}

TEST(WriteFileSafely, ReplacesTheWholeFileAndMakesItsFolder) {
    const TemporaryFolder folder;
    const auto path = folder / "a" / "b.bytes";
    EXPECT_EQ(ReadWholeFile(path), std::nullopt);
    // The sizes shrink, 100000 bytes, then 3, then 0, so a tail left from a longer file would
    // show. The last round also tells an empty file from a missing one, which reads as nullopt.
    for (const Bytes& bytes : {Bytes(100'000, 7), Bytes{1, 0, 2}, Bytes{}}) {
        WriteFileSafely(path, bytes);
        EXPECT_EQ(ReadWholeFile(path), bytes);
    }
    EXPECT_EQ(FilesIn(path.parent_path()), 1u);
}

TEST(WriteFileSafely, AFullDiskLeavesTheOldFile) {
    const TemporaryFolder folder;
    const auto path = folder / "save";
    WriteFileSafely(path, Bytes{1});

    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit small{1000, before.rlim_max};
    // Passing RLIMIT_FSIZE raises SIGXFSZ, which ends the process by default. Ignored, it lets the
    // write fail with an error instead.
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &small);
    std::string text;
    try {
        WriteFileSafely(path, Bytes(5000, 2));
    } catch (const FileError& error) {
        text = error.what();
    }
    // Limit and handler belong to the whole process, so they are restored before anything else is
    // written.
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, handler);

    EXPECT_EQ(text, "IOException: Cannot write " + path.string() + ": File too large");
    EXPECT_EQ(ReadWholeFile(path), Bytes{1});
    EXPECT_EQ(FilesIn(folder.Path()), 1u);
    EXPECT_THROW(WriteFileSafely(path / "below a file", Bytes{1}), FileError);
    EXPECT_THROW(ReadWholeFile(folder.Path()), FileError);
}

TEST(WriteFileSafely, AKilledProcessLeavesAWholeFile) {
    const TemporaryFolder folder;
    const auto path = folder / "save";
    WriteFileSafely(path, Bytes(1, 0));
    for (int run = 0; run < 20; ++run) {
        const pid_t child = fork();
        if (child == 0) {
            for (uint8_t fill = 0;; ++fill) WriteFileSafely(path, Bytes(300'000 + fill, fill));
        }
        std::this_thread::sleep_for(std::chrono::microseconds(500 + 700 * run));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        const Bytes bytes = ReadWholeFile(path).value();
        // The last byte gives the expected length: a file filled with 3 must have 300003 bytes.
        // Size 1 is the file from before the first fork, if the child was killed before it
        // replaced it.
        const bool whole = bytes.size() == 1 || bytes.size() == 300'000u + bytes.back();
        EXPECT_TRUE(whole && std::ranges::count(bytes, bytes.back()) == std::ssize(bytes));
    }
}

}  // namespace
}  // namespace grindle
