#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <variant>

#include "foundation/files/write_file_safely.h"

namespace grindle {

// Small values by key that outlive the program: the player's settings, and in a store of their own
// the tickets that let the player in. Only the owner of the device's account can read the files.
//
// Without a file it forgets everything in the end, as tests want it.
class SettingsStore {
  public:
    SettingsStore() = default;
    // Throws a FileError when the file is there but cannot be read now: nothing may replace it.
    explicit SettingsStore(std::filesystem::path file);
    SettingsStore(const SettingsStore&) = delete;
    SettingsStore& operator=(const SettingsStore&) = delete;
    ~SettingsStore() { Save(); }

    // A number by its key; `otherwise` when there is none, or a value of another kind.
    int32_t GetInt(std::string_view key, int32_t otherwise = 0) const;
    float GetFloat(std::string_view key, float otherwise = 0) const;
    std::string GetString(std::string_view key, std::string_view otherwise = {}) const;
    void SetInt(std::string_view key, int32_t value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, value); }
    void SetString(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

    bool HasKey(std::string_view key) const { return values_.find(key) != values_.end(); }
    void DeleteKey(std::string_view key);
    void DeleteAll();

    // Writes what has changed. The end of the program does it, too; a crash does not. False when
    // the disk does not take it.
    bool Save(WaitForDisk wait = WaitForDisk::Yes);
    bool HasChanged() const { return changed_; }  // since the last save

    // Where the old file lies when it was damaged, for who tells the player; empty otherwise, and
    // from then on.
    std::filesystem::path TakeOldFile() { return std::exchange(oldFile_, {}); }

  private:
    using Value = std::variant<int32_t, float, std::string>;
    template <class T>
    T Get(std::string_view key, T otherwise) const;
    void Set(std::string_view key, Value value);
    void Load(std::string_view json);

    std::filesystem::path file_;
    std::filesystem::path oldFile_;
    std::map<std::string, Value, std::less<>> values_;
    bool changed_ = false;
    bool saidThatItCannotSave_ = false;
};

}  // namespace grindle
