#include "foundation/files/set_aside.h"

#include "foundation/files/write_file_safely.h"
#include "foundation/platform/clock.h"
#include "foundation/time/time_form.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

// A damaged file's new name says when it was set aside. Files that were kept before stay, even if
// that was in the same second.
fs::path FreeNameFor(const fs::path& file) {
    const std::string name =
        file.stem().string() + UtcText("_%Y-%m-%d_%H-%M-%S", SystemClock().UtcNow());
    fs::path free = file.parent_path() / (name + file.extension().string());
    for (int i = 2; fs::exists(free); ++i) {
        free = file.parent_path() / (name + "_" + std::to_string(i) + file.extension().string());
    }
    return free;
}

void Check(const std::error_code& error, const fs::path& file) {
    if (error) throw FileError("Cannot set aside " + file.string() + ": " + error.message());
}

}  // namespace

fs::path SetAside(const fs::path& file) {
    const fs::path kept = FreeNameFor(file);
    std::error_code error;
    fs::rename(file, kept, error);
    Check(error, file);
    return kept;
}

fs::path CopyAside(const fs::path& file) {
    const fs::path kept = FreeNameFor(file);
    std::error_code error;
    fs::copy_file(file, kept, error);
    Check(error, file);
    return kept;
}

}  // namespace grindle
