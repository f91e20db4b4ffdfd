#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/services/settings_store.h"
#include "foundation/signals/signal.h"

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
        const bool isNew = Get() != value;
        if constexpr (std::is_same_v<T, std::string>) {
            store_.SetString(key_, value);
        } else {
            store_.SetInt(key_, value);
        }
        if (isNew) changed_.Dispatch();
    }
    // Whoever has to do something to obey a setting is called at once and after each change, so
    // that he cannot forget how it was left the last time.
    void Follow(const Callback<>& obey) {
        changed_.Add(obey);
        obey();
    }

  private:
    SettingsStore& store_;
    const char* const key_;
    const T otherwise_;
    Signal<> changed_;
};

}  // namespace grindle
