#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "foundation/platform/clock.h"

namespace grindle {

class AnalyticsStore;

// Events on their way: lines that are gathered in memory, then files, each of which is sent as one
// record. A file is there until it has arrived, so events survive crashes and days without a
// network.
//
// Files are called "ev.1500000000000-0000000004", by the time and by how many the run has written
// before, and go in that order.
class KinesisMessageQueue {
  public:
    struct Sizes {
        int64_t MaxBufferSize = 5120;       // of what is gathered in memory
        int64_t MaxSendSize = 1024 * 1024;  // a larger file is deleted
    };
    KinesisMessageQueue(AnalyticsStore& store, const Sizes& sizes, const Clock& clock);

    // How many bytes are in memory.
    int64_t Buffered() const { return buffered_; }
    int64_t Persisted() const;

    void Add(std::string_view event);
    // The file that is to be sent next, or has not arrived yet; null when there is nothing. Throws
    // a FileError when it cannot be read.
    const std::string* Outbound();
    void DeleteOutbound();
    // The service does not want this file. The others shall not wait for it.
    void PutOutboundLast();
    // Turns what is in memory into a file; false when there is no room on the disk. What does not
    // fit stays in memory, as far as it goes.
    bool WriteMemoryToDisk();
    // Deletes all events but those on their way.
    void Purge();

  private:
    struct Message {
        std::filesystem::path file;
        std::string payload;
    };
    std::optional<std::filesystem::path> PickNextFile();
    void Delete(const std::filesystem::path& file);
    std::filesystem::path NextPath() const;

    AnalyticsStore& store_;
    const std::filesystem::path folder_;
    const Sizes sizes_;
    const Clock& clock_;
    std::string buffer_;
    int64_t buffered_ = 0;  // without line ends
    int fileSequence_ = 0;
    bool isDiskFull_ = false;
    bool saidThatEventsAreLost_ = false;
    std::optional<Message> outbound_;
    // The files, in their order, and how large each is. There can be those of months.
    std::map<std::filesystem::path, int64_t> waiting_;
    std::set<std::filesystem::path> refused_;
};

}  // namespace grindle
