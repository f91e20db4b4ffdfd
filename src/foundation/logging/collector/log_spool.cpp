#include "foundation/logging/collector/log_spool.h"

#include <charconv>
#include <set>
#include <span>

#include "foundation/files/write_file_safely.h"
#include "foundation/platform/clock.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

// The time as a record's number: steps of 100 nanoseconds since the start of the year 1.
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
            // Whatever else lies in the spool's folder must not keep back the records.
            if (!file.is_regular_file(missing)) continue;
            const fs::path name = file.path().filename();
            const std::optional<Key> key = KeyIn(name);
            if (key && !files_.contains(*key)) {
                earlier.insert(*key);
                Count(*key, file.file_size());
            } else if (!key && KeyIn(name.stem())) {
                fs::remove(file.path());  // the program was killed while writing it
            }
        }
        MakeRoom();
    }
    // The files are read without the lock, so that whoever logs meanwhile need not wait.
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
    // Not waiting for the disk spares whoever logs, and records only have to survive crashes.
    WriteFileSafely(PathOf(key), {reinterpret_cast<const uint8_t*>(text.data()), text.size()},
                    WaitForDisk::No);
    Count(key, text.size());
    MakeRoom();
    return key;
}

void LogSpool::Remove(Key key) {
    const std::lock_guard lock(mutex_);
    const auto file = files_.find(key);
    if (file == files_.end()) return;  // the record had to make room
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
        std::error_code ignored;  // a file that cannot be removed is no concern of whoever logs
        fs::remove(PathOf(files_.begin()->first), ignored);
        Forget(files_.begin());
    }
}

}  // namespace grindle
