/*
 * Does the work on the device's memory that takes more than one read or write of a setting: the
 * account, the feature flags and the trail of screens. The trail is saved without waiting for the
 * disk, after each new screen or time. SetFeatureFlags and the constructor do not call Save
 * themselves; that is up to the caller.
 */
#include "app/settings/device_settings.h"

#include <charconv>

namespace grindle {
namespace {

// The time of the last trail is in milliseconds: too many for the numbers of the store.
constexpr const char* kTimestamp = "SessionStartTimestamp";
constexpr const char* kFeatureFlags = "FeatureFlags_";

}  // namespace

DeviceSettings::DeviceSettings(SettingsStore& store, SettingsStore& secrets, SettingsStore& trail)
    : store_(store), secrets_(secrets), trail_(trail) {
    // The language is written down, lest a later default changes it for somebody who plays already.
    Language.Set(Language.Get().empty() ? "en" : Language.Get());
}

std::string DeviceSettings::FeatureFlags(std::string_view preset) const {
    return store_.GetString(std::string(kFeatureFlags).append(preset));
}

void DeviceSettings::SetFeatureFlags(std::string_view preset, std::string_view json) {
    const std::string key = std::string(kFeatureFlags).append(preset);
    if (json.empty()) return store_.DeleteKey(key);
    store_.SetString(key, json);
}

void DeviceSettings::ForgetAccount() {
    // Without the check, a second call would replace the value put aside with an empty text.
    if (!Ruvel.Get().empty()) RefusedRuvel.Set(Ruvel.Get());
    Ruvel.Set("");
    Varnel.Set("");
    Save();
}

void DeviceSettings::DeleteAll() {
    // This goes past Setting::Set, so followers of a setting are not called and keep to what they
    // obeyed last.
    for (SettingsStore* store : {&store_, &secrets_, &trail_}) {
        store->DeleteAll();
        store->Save();
    }
}

void DeviceSettings::AddSessionScreen(std::string_view name, DateTime now) {
    constexpr size_t kLongest = 128;
    if (name.empty()) return;
    std::string screens = SessionScreens.Get();
    if (!screens.empty()) screens += '>';
    screens += name;
    // Cuts at the front, so that the latest screens stay: 126 characters and ">shop" make 131, and
    // the first 3 go. The oldest name may lose only a part.
    if (screens.size() > kLongest) screens.erase(0, screens.size() - kLongest);
    SessionScreens.Set(screens);
    // Also saves the screens that were set just above.
    RefreshScreenTime(now);
}

void DeviceSettings::ClearSessionScreens() {
    trail_.DeleteKey(kTimestamp);
    trail_.DeleteKey("SessionScreens");
    trail_.Save(WaitForDisk::No);
}

DateTime DeviceSettings::SessionScreenTimestamp() const {
    const std::string text = trail_.GetString(kTimestamp);
    int64_t milliseconds = 0;
    // A text that is empty or no number leaves the 0, which becomes 1970.
    std::from_chars(text.data(), text.data() + text.size(), milliseconds);
    return UnixMsToDateTime(milliseconds);
}

void DeviceSettings::RefreshScreenTime(DateTime now) {
    trail_.SetString(kTimestamp, std::to_string(DateTimeToUnixMs(now)));
    trail_.Save(WaitForDisk::No);
}

}  // namespace grindle
