/*
 * Holds the settings in a sorted map and mirrors them as one JSON object in a file. The
 * constructor reads the file once; after that, getters and setters touch only memory, and changed_
 * tells whether Save has work to do. The destructor saves too. Each value keeps its kind, int,
 * float or string, through writing and reading, since the getters do not convert between them.
 */
#include "engine/services/settings_store.h"

#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>

#include <utility>

#include "engine/content/json_fields.h"
#include "foundation/files/set_aside.h"
#include "foundation/logging/logger.h"

namespace grindle {

namespace {

using Writer = rapidjson::PrettyWriter<rapidjson::StringBuffer>;

void Write(Writer& writer, int32_t value) {
    writer.Int(value);
}
// A whole number keeps its decimal point: 2 is written as 2.0, so Load takes it for a float again
// and not for an int.
void Write(Writer& writer, float value) {
    writer.Double(value);
}
// The length is passed along, so a zero inside the text does not end it.
void Write(Writer& writer, const std::string& value) {
    writer.String(value.data(), static_cast<rapidjson::SizeType>(value.size()));
}

}  // namespace

SettingsStore::SettingsStore(std::filesystem::path file) : file_(std::move(file)) {
    // Outside the try on purpose: a file that cannot be read now must not be set aside as damaged,
    // so that error leaves the constructor. No file at all is just an empty store.
    const auto bytes = ReadWholeFile(file_);
    if (!bytes) return;
    try {
        Load({reinterpret_cast<const char*>(bytes->data()), bytes->size()});
    } catch (const Error& error) {
        // A damaged file stops nobody: the game starts with the settings it has by default.
        values_.clear();
        oldFile_ = SetAside(file_);
        Logger::Warn("Cannot read the settings in", file_.string(), error, "They are kept as",
                     oldFile_.string());
    }
}

void SettingsStore::Load(std::string_view json) {
    const rapidjson::Document document = ParseJson(json);
    if (!document.IsObject()) throw Error("They are no JSON object.");
    for (const auto& [key, value] : document.GetObject()) {
        // A key that occurs twice has one entry, which the later value overwrites.
        Value& stored = values_[{key.GetString(), key.GetStringLength()}];
        if (value.IsInt()) stored = value.GetInt();
        if (value.IsDouble()) stored = value.GetFloat();
        if (value.IsString()) stored = std::string(value.GetString(), value.GetStringLength());
    }
}

template <class T>
T SettingsStore::Get(std::string_view key, T otherwise) const {
    const auto found = values_.find(key);
    // get_if gives null for another kind, so GetFloat on a key that holds the int 3 answers with
    // the default, not 3.
    const T* value = found == values_.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : otherwise;
}

int32_t SettingsStore::GetInt(std::string_view key, int32_t otherwise) const {
    return Get(key, otherwise);
}
float SettingsStore::GetFloat(std::string_view key, float otherwise) const {
    return Get(key, otherwise);
}
std::string SettingsStore::GetString(std::string_view key, std::string_view otherwise) const {
    // The default becomes a string first, as T has to be one of the kinds that Value holds.
    return Get(key, std::string(otherwise));
}

void SettingsStore::Set(std::string_view key, Value value) {
    const auto found = values_.find(key);
    // An equal value does not count as a change and costs no write. Variants are equal only when
    // their kinds are, so the float 1 does replace the int 1.
    if (found != values_.end() && found->second == value) return;
    values_.insert_or_assign(std::string(key), std::move(value));
    changed_ = true;
}

void SettingsStore::DeleteKey(std::string_view key) {
    const auto found = values_.find(key);
    if (found == values_.end()) return;
    values_.erase(found);
    changed_ = true;
}

void SettingsStore::DeleteAll() {
    // Emptying an empty store changes nothing, but an earlier change that is not saved yet has to
    // stay noted.
    changed_ = changed_ || !values_.empty();
    values_.clear();
}

bool SettingsStore::Save(WaitForDisk wait) {
    // A store without a file has nowhere to write, so it drops the mark and reports success.
    if (file_.empty()) changed_ = false;
    if (!changed_) return true;
    rapidjson::StringBuffer json;
    Writer writer(json);
    writer.StartObject();
    for (const auto& [key, value] : values_) {
        writer.Key(key.data(), static_cast<rapidjson::SizeType>(key.size()));
        std::visit([&](const auto& typed) { Write(writer, typed); }, value);
    }
    writer.EndObject();
    try {
        WriteFileSafely(file_, {reinterpret_cast<const uint8_t*>(json.GetString()), json.GetSize()},
                        wait);
    } catch (const std::exception& error) {
        // Warns once for a row of failures; the next save that works arms the warning again.
        // changed_ stays true here, so a later Save tries again.
        if (!std::exchange(saidThatItCannotSave_, true)) {
            Logger::Warn("Cannot save the settings in", file_.string(), error);
        }
        return false;
    }
    changed_ = saidThatItCannotSave_ = false;
    return true;
}

}  // namespace grindle
