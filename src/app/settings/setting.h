#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/services/settings_store.h"

namespace grindle {

// One value of a settings store: a flag, a whole number or a text. It is read there each time, so
// whatever was written last is seen by everybody.
template <class T>
class Setting {
  public:
    Setting(SettingsStore& store, const char* key, T otherwise = {})
        : store_(store), key_(key), otherwise_(std::move(otherwise)) {}

    T Get() const {
        if constexpr (std::is_same_v<T, bool>) {
            return store_.GetInt(key_, otherwise_) > 0;
        } else if constexpr (std::is_same_v<T, int>) {
            return store_.GetInt(key_, otherwise_);
        } else {
            return store_.GetString(key_, otherwise_);
        }
    }
    void Set(const T& value) {
        if constexpr (std::is_same_v<T, std::string>) {
            store_.SetString(key_, value);
        } else {
            store_.SetInt(key_, value);
        }
    }

  private:
    SettingsStore& store_;
    const char* const key_;
    const T otherwise_;
};

}  // namespace grindle
