#include "app/settings/device_settings.h"

#include <charconv>

namespace grindle {
namespace {

// In milliseconds, which are too many for the numbers of the store.
constexpr const char* kTimestamp = "SessionStartTimestamp";

}  // namespace

DeviceSettings::DeviceSettings(SettingsStore& store, SettingsStore& secrets)
    : store_(store), secrets_(secrets) {
    // Written down, so that no later default changes the language of somebody who plays already.
    Language.Set(Language.Get().empty() ? "en" : Language.Get());
}

void DeviceSettings::AddSessionScreen(std::string_view name, DateTime now) {
    constexpr size_t kLongest = 128;
    if (name.empty()) return;
    std::string screens = SessionScreens.Get();
    if (!screens.empty()) screens += '>';
    screens += name;
    if (screens.size() > kLongest) screens.erase(0, screens.size() - kLongest);
    SessionScreens.Set(screens);
    RefreshScreenTime(now);
    store_.Save();
}

void DeviceSettings::ClearSessionScreens() {
    store_.DeleteKey(kTimestamp);
    store_.DeleteKey("SessionScreens");
    store_.Save();
}

DateTime DeviceSettings::SessionScreenTimestamp() const {
    const std::string text = store_.GetString(kTimestamp);
    int64_t milliseconds = 0;
    std::from_chars(text.data(), text.data() + text.size(), milliseconds);
    return UnixMsToDateTime(milliseconds);
}

void DeviceSettings::RefreshScreenTime(DateTime now) {
    store_.SetString(kTimestamp, std::to_string(DateTimeToUnixMs(now)));
}

}  // namespace grindle
