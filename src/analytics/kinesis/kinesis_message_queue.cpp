#include "analytics/kinesis/kinesis_message_queue.h"

#include <algorithm>
#include <cstdio>
#include <vector>

#include "analytics/analytics_store.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/logging/logger.h"
#include "foundation/time/date_time.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

constexpr const char* kChannel = "Analytics/Kinesis";
// The service takes 1,024,000 bytes at once.
constexpr size_t kMostInMemory = 1'000'000;

// That of a file that was being written when the program was killed ends in a dot and six letters.
bool IsLeftover(const std::string& name) {
    constexpr size_t kEnding = 7;
    return name.size() > kEnding && name[name.size() - kEnding] == '.';
}

std::vector<fs::path> FilesIn(const fs::path& folder) {
    std::vector<fs::path> files;
    std::error_code missing;
    for (const fs::directory_entry& file : fs::directory_iterator(folder, missing)) {
        if (file.is_regular_file(missing)) files.push_back(file.path());
    }
    std::ranges::sort(files);
    return files;
}

int64_t SizeOf(const fs::path& file) {
    std::error_code gone;
    const uintmax_t size = fs::file_size(file, gone);
    return gone ? 0 : static_cast<int64_t>(size);
}

void Delete(const fs::path& file) {
    std::error_code ignored;  // it may be gone already
    fs::remove(file, ignored);
}

}  // namespace

KinesisMessageQueue::KinesisMessageQueue(AnalyticsStore& store, const Sizes& sizes,
                                         const Clock& clock)
    : store_(store), folder_(store.EventFolder()), sizes_(sizes), clock_(clock) {
    for (const fs::path& file : FilesIn(folder_)) {
        if (IsLeftover(file.filename().string())) Delete(file);
    }
}

int64_t KinesisMessageQueue::Persisted() const {
    int64_t size = 0;
    for (const fs::path& file : FilesIn(folder_)) size += SizeOf(file);
    return size;
}

void KinesisMessageQueue::Add(std::string_view event) {
    const auto size = static_cast<int64_t>(event.size());
    // While the disk is full only those try who send, so that events cost no frames.
    if (buffered_ + size > sizes_.MaxBufferSize && !isDiskFull_) WriteMemoryToDisk();
    if (!buffer_.empty() && buffer_.size() + event.size() > kMostInMemory) {
        if (!std::exchange(saidThatEventsAreLost_, true)) {
            Logger::WarnCh(kChannel, "There is no room for more events, so new ones are lost.");
        }
        return;
    }
    buffer_.append(event).append("\n");
    buffered_ += size;
}

fs::path KinesisMessageQueue::NextPath() const {
    const auto now = std::chrono::floor<DateTime::duration>(clock_.UtcNow());
    char name[64];
    std::snprintf(name, sizeof name, "ev.%lld-%010d", static_cast<long long>(DateTimeToUnixMs(now)),
                  fileSequence_);
    return folder_ / name;
}

bool KinesisMessageQueue::WriteMemoryToDisk() {
    if (buffer_.empty()) return true;
    try {
        if (!store_.KeepEventNumber()) throw FileError("Their numbers cannot be saved.");
        // Nobody waits for the disk while he plays.
        WriteFileSafely(NextPath(),
                        {reinterpret_cast<const uint8_t*>(buffer_.data()), buffer_.size()},
                        WaitForDisk::No);
    } catch (const FileError& error) {
        if (!std::exchange(isDiskFull_, true)) {
            Logger::WarnCh(kChannel, "Events stay in memory for now:", error);
        }
        return false;
    }
    isDiskFull_ = saidThatEventsAreLost_ = false;
    ++fileSequence_;
    buffer_.clear();
    buffered_ = 0;
    return true;
}

std::optional<fs::path> KinesisMessageQueue::PickNextFile() const {
    std::vector<fs::path> files = FilesIn(folder_);
    std::ranges::stable_partition(files,
                                  [&](const fs::path& file) { return !refused_.contains(file); });
    for (const fs::path& file : files) {
        if (SizeOf(file) <= sizes_.MaxSendSize) return file;
        Logger::WarnCh(kChannel, "File exceeds Max Send Size. Purging File", file.string());
        Delete(file);
    }
    return {};
}

const std::string* KinesisMessageQueue::Outbound() {
    if (!outbound_) {
        std::optional<fs::path> file = PickNextFile();
        const bool isLast = !file || refused_.contains(*file);
        if (isLast && !buffer_.empty() && WriteMemoryToDisk()) file = PickNextFile();
        if (!file) return nullptr;
        const auto bytes = ReadWholeFile(*file);
        if (!bytes) return nullptr;
        outbound_ = Message{*file, {bytes->begin(), bytes->end()}};
    }
    return &outbound_->payload;
}

void KinesisMessageQueue::DeleteOutbound() {
    if (!outbound_) return;
    Delete(outbound_->file);
    outbound_.reset();
}

void KinesisMessageQueue::PutOutboundLast() {
    if (!outbound_) return;
    refused_.insert(outbound_->file);
    outbound_.reset();
}

void KinesisMessageQueue::Purge() {
    buffer_.clear();
    buffered_ = 0;
    for (const fs::path& file : FilesIn(folder_)) Delete(file);
}

}  // namespace grindle
