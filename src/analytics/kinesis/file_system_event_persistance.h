#pragma once

#include <deque>
#include <filesystem>
#include <string>

namespace grindle {

// Keeps events between two runs in one file, a line each. Throws a FileError when it cannot.
class FileSystemEventPersistance {
  public:
    explicit FileSystemEventPersistance(const std::filesystem::path& folder)
        : file_(folder / "persistance.json") {}

    // Writes the events in place of those that are there.
    void Save(const std::deque<std::string>& events) const;
    std::deque<std::string> Load() const;
    void Clear() const;

  private:
    const std::filesystem::path file_;
};

}  // namespace grindle
