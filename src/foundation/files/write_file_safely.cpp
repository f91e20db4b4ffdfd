#include "foundation/files/write_file_safely.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <string>
#include <string_view>
#include <system_error>

#include "foundation/platform/file_descriptor.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

// The first word of a file error, by which error dialogs know trouble with the storage.
constexpr std::string_view kFirstWord = "IOException: ";

[[noreturn]] void Fail(const char* action, const fs::path& path, int reason) {
    throw FileError(std::string(kFirstWord) + "Cannot " + action + " " + path.string() + ": " +
                    std::generic_category().message(reason));
}

bool WriteAll(int descriptor, std::span<const uint8_t> bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(descriptor, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) return false;
        bytes = bytes.subspan(static_cast<size_t>(written));
    }
    return true;
}

// A renamed file's folder is flushed, too, or a power cut may forget the new name although the
// content is on the disk. Not every file system can do it, and the file is complete either way.
void FlushFolder(const fs::path& folder) {
    const FileDescriptor opened(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
    if (opened) fsync(opened.Number());
}

}  // namespace

std::string FileError::ForPlayers() const {
    const std::string_view text = what();
    return std::string(text.substr(text.starts_with(kFirstWord) ? kFirstWord.size() : 0));
}

void WriteFileSafely(const fs::path& path, std::span<const uint8_t> bytes, WaitForDisk wait) {
    const bool waits = wait == WaitForDisk::Yes;
    const fs::path folder = path.has_parent_path() ? path.parent_path() : fs::path(".");
    std::error_code error;
    fs::create_directories(folder, error);
    if (error) Fail("make the folder of", path, error.value());

    std::string temporary = path.string() + ".XXXXXX";
    const FileDescriptor file(mkostemp(temporary.data(), O_CLOEXEC));
    if (!file) Fail("write", path, errno);
    if (!WriteAll(file.Number(), bytes) || (waits && fsync(file.Number()) != 0) ||
        rename(temporary.c_str(), path.c_str()) != 0) {
        const int reason = errno;
        unlink(temporary.c_str());
        Fail("write", path, reason);
    }
    if (waits) FlushFolder(folder);
}

std::optional<std::vector<uint8_t>> ReadWholeFile(const fs::path& path) {
    const FileDescriptor file(open(path.c_str(), O_RDONLY | O_CLOEXEC));
    if (!file && errno == ENOENT) return std::nullopt;
    if (!file) Fail("read", path, errno);

    // Room for one byte more than the file holds shows its end without growing once more.
    std::error_code unknown;
    const uintmax_t size = fs::file_size(path, unknown);
    std::vector<uint8_t> bytes(unknown ? 4096 : size + 1);
    size_t filled = 0;
    for (;;) {
        const ssize_t count = read(file.Number(), bytes.data() + filled, bytes.size() - filled);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) Fail("read", path, errno);
        if (count == 0) break;
        filled += static_cast<size_t>(count);
        if (filled == bytes.size()) bytes.resize(2 * filled);
    }
    bytes.resize(filled);
    return bytes;
}

}  // namespace grindle
