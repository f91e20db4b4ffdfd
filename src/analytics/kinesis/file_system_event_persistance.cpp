#include "analytics/kinesis/file_system_event_persistance.h"

#include <algorithm>
#include <vector>

#include "foundation/files/write_file_safely.h"

namespace grindle {

void FileSystemEventPersistance::Save(const std::deque<std::string>& events) const {
    if (events.empty()) return Clear();
    std::vector<uint8_t> text;
    for (const std::string& event : events) {
        text.insert(text.end(), event.begin(), event.end());
        text.push_back('\n');
    }
    WriteFileSafely(file_, text, WaitForDisk::No);
}

std::deque<std::string> FileSystemEventPersistance::Load() const {
    std::deque<std::string> events;
    const std::vector<uint8_t> text = ReadWholeFile(file_).value_or(std::vector<uint8_t>());
    for (auto start = text.begin(); start != text.end();) {
        const auto end = std::find(start, text.end(), '\n');
        if (start != end) events.emplace_back(start, end);
        start = end == text.end() ? end : end + 1;
    }
    return events;
}

void FileSystemEventPersistance::Clear() const {
    std::error_code ignored;  // there may be none
    std::filesystem::remove(file_, ignored);
}

}  // namespace grindle
