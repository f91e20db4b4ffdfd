#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

namespace grindle {

// Records on their way to the log collector, one file each, so that they survive a crash and a lost
// connection. The oldest make room when there are too many. For any thread.
class LogSpool {
  public:
    // A record's number. They begin at the present time, so later runs have higher numbers.
    using Key = int64_t;
    struct Record {
        std::optional<Key> key;  // none when it could not be written
        std::string text;
    };

    LogSpool(std::filesystem::path folder, size_t maxSize);

    // Whether any record lies on the disk, which takes no time to say.
    bool HasFiles() const;
    // The records that earlier runs have left, oldest first.
    std::vector<Record> Load();
    // Throws a FileError when the record cannot be written.
    Key Add(std::string_view text);
    void Remove(Key key);

    std::filesystem::path PathOf(Key key) const { return folder_ / std::to_string(key); }

  private:
    void Count(Key key, size_t size);
    void Forget(std::map<Key, size_t>::iterator file);
    void MakeRoom();

    const std::filesystem::path folder_;
    const size_t maxSize_;
    std::mutex mutex_;  // guards what follows, and the files
    Key nextKey_;
    std::map<Key, size_t> files_;
    size_t size_ = 0;
};

}  // namespace grindle
