#pragma once

#include <string>
#include <string_view>

#include "app/settings/setting.h"

namespace grindle {

// Which of several sets of services the program talks to, and the settings that each has of its
// own: what is stored under GetKey("wins") stays as it is while another environment is chosen.
class EnvironmentPrefs {
  public:
    explicit EnvironmentPrefs(SettingsStore& store)
        : environment{store, "EnvironmentPrefs.environment", "Dev"} {}

    Setting<std::string> environment;

    std::string GetKey(std::string_view key) const {
        return ("env." + environment.Get() + ".").append(key);
    }
};

}  // namespace grindle
