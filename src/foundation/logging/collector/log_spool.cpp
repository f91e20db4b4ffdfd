#include "foundation/logging/collector/log_spool.h"

#include <charconv>
#include <set>
#include <span>

#include "foundation/files/write_file_safely.h"
#include "foundation/platform/clock.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

// Of 100 nanoseconds since the start of the year 1.
LogSpool::Key NowAsKey() {
    constexpr LogSpool::Key kStartOf1970 = 621'355'968'000'000'000;
    return kStartOf1970 + SystemClock().UtcNow().time_since_epoch().count();
}

std::optional<LogSpool::Key> KeyIn(const std::string& name) {
    LogSpool::Key key = 0;
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), key);
    const bool whole = error == std::errc() && end == name.data() + name.size();
    return whole ? std::optional(key) : std::nullopt;
}

}  // namespace

LogSpool::LogSpool(fs::path folder, size_t maxSize)
    : folder_(std::move(folder)), maxSize_(maxSize), nextKey_(NowAsKey()) {}

bool LogSpool::HasFiles() const {
    std::error_code missing;
    return fs::directory_iterator(folder_, missing) != fs::directory_iterator();
}

std::vector<LogSpool::Record> LogSpool::Load() {
    std::set<Key> earlier;
    {
        const std::lock_guard lock(mutex_);
        std::error_code missing;
        for (const fs::directory_entry& file : fs::directory_iterator(folder_, missing)) {
            // What somebody else has put there must not keep back all others.
            if (!file.is_regular_file(missing)) continue;
            const fs::path name = file.path().filename();
            const std::optional<Key> key = KeyIn(name);
            if (key && !files_.contains(*key)) {
                earlier.insert(*key);
                Count(*key, file.file_size());
            } else if (!key && KeyIn(name.stem())) {
                fs::remove(file.path());  // it was being written when the program was killed
            }
        }
        MakeRoom();
    }
    // Whoever logs meanwhile shall not wait for it.
    std::vector<Record> records;
    for (const Key key : earlier) {
        const auto bytes = ReadWholeFile(PathOf(key));
        if (bytes && !bytes->empty()) records.push_back({key, {bytes->begin(), bytes->end()}});
    }
    return records;
}

LogSpool::Key LogSpool::Add(std::string_view text) {
    const std::lock_guard lock(mutex_);
    const Key key = nextKey_++;
    // Whoever logs shall not wait, and it is crashes that records have to survive.
    WriteFileSafely(PathOf(key), {reinterpret_cast<const uint8_t*>(text.data()), text.size()},
                    WaitForDisk::No);
    Count(key, text.size());
    MakeRoom();
    return key;
}

void LogSpool::Remove(Key key) {
    const std::lock_guard lock(mutex_);
    const auto file = files_.find(key);
    if (file == files_.end()) return;  // it had to make room
    Forget(file);
    fs::remove(PathOf(key));
}

void LogSpool::Count(Key key, size_t size) {
    files_[key] = size;
    size_ += size;
}

void LogSpool::Forget(std::map<Key, size_t>::iterator file) {
    size_ -= file->second;
    files_.erase(file);
}

void LogSpool::MakeRoom() {
    while (size_ > maxSize_) {
        std::error_code ignored;  // whoever logs has no use for it
        fs::remove(PathOf(files_.begin()->first), ignored);
        Forget(files_.begin());
    }
}

}  // namespace grindle
