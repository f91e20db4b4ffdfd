#include "analytics/kinesis/kinesis_message_queue.h"

#include <algorithm>
#include <cstdio>

#include "analytics/analytics_store.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/logging/logger.h"
#include "foundation/time/date_time.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

constexpr const char* kQueueLog = "Analytics/Kinesis";
// The service takes 1,024,000 bytes at once.
constexpr size_t kMostInMemory = 1'000'000;

// A file that was being written when the program was killed ends in a dot and six letters.
bool IsLeftover(const std::string& name) {
    constexpr size_t kEnding = 7;
    return name.size() > kEnding && name[name.size() - kEnding] == '.';
}

}  // namespace

KinesisMessageQueue::KinesisMessageQueue(AnalyticsStore& store, const Sizes& sizes,
                                         const Clock& clock)
    : store_(store), folder_(store.EventFolder()), sizes_(sizes), clock_(clock) {
    std::error_code missing;
    for (const fs::directory_entry& file : fs::directory_iterator(folder_, missing)) {
        if (!file.is_regular_file(missing)) continue;
        waiting_[file.path()] = static_cast<int64_t>(file.file_size(missing));
    }
    for (const auto& [file, size] : std::map(waiting_)) {
        // An empty file was not on the disk yet when the power went.
        if (size == 0 || IsLeftover(file.filename().string())) Delete(file);
    }
}

void KinesisMessageQueue::Delete(const fs::path& file) {
    std::error_code ignored;  // it may be gone already
    fs::remove(file, ignored);
    waiting_.erase(file);
}

int64_t KinesisMessageQueue::Persisted() const {
    int64_t sum = 0;
    for (const auto& [file, size] : waiting_) sum += size;
    return sum;
}

void KinesisMessageQueue::Add(std::string_view event) {
    const auto size = static_cast<int64_t>(event.size());
    // While the disk is full only sending tries it again, so that events cost no frames.
    if (buffered_ + size > sizes_.MaxBufferSize && !isDiskFull_) WriteMemoryToDisk();
    if (!buffer_.empty() && buffer_.size() + event.size() > kMostInMemory) {
        if (!std::exchange(saidThatEventsAreLost_, true)) {
            Logger::WarnCh(kQueueLog, "There is no room for more events, so new ones are lost.");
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
        const fs::path file = NextPath();
        // The player never waits for the disk here.
        WriteFileSafely(file, {reinterpret_cast<const uint8_t*>(buffer_.data()), buffer_.size()},
                        WaitForDisk::No);
        waiting_[file] = static_cast<int64_t>(buffer_.size());
    } catch (const FileError& error) {
        if (!std::exchange(isDiskFull_, true)) {
            Logger::WarnCh(kQueueLog, "Events stay in memory for now:", error);
        }
        return false;
    }
    isDiskFull_ = saidThatEventsAreLost_ = false;
    ++fileSequence_;
    buffer_.clear();
    buffered_ = 0;
    return true;
}

// The oldest file that was not refused, or the oldest of all.
std::optional<fs::path> KinesisMessageQueue::PickNextFile() {
    while (!waiting_.empty()) {
        const auto next = std::ranges::find_if(
            waiting_, [&](const auto& file) { return !refused_.contains(file.first); });
        const auto& [file, size] = next == waiting_.end() ? *waiting_.begin() : *next;
        if (size <= sizes_.MaxSendSize) return file;
        Logger::WarnCh(kQueueLog, "File exceeds Max Send Size. Purging File", file.string());
        Delete(fs::path(file));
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
        if (!bytes) {  // somebody has deleted it
            waiting_.erase(*file);
            return nullptr;
        }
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
    while (!waiting_.empty()) Delete(fs::path(waiting_.begin()->first));
}

}  // namespace grindle
