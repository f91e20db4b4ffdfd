/*
 * Checks DeviceSettings over two stores, one for ordinary values and one for secrets, and searches
 * the project's sources for settings that share a key or that nobody uses. That search goes by the
 * way settings are declared and called, so another way of writing them needs a change of the
 * patterns here.
 */
#include "app/settings/device_settings.h"

#include <gtest/gtest.h>

#include <map>
#include <regex>

#include "app/constants/environment_prefs.h"
#include "support/source_code.h"

namespace grindle {
namespace {

struct DeviceSettingsTest : testing::Test {
    SettingsStore store;
    SettingsStore secrets;
    DeviceSettings device{store, secrets};
    // The odd 123 milliseconds would show a time that is stored in whole seconds.
    const DateTime now = UnixMsToDateTime(1'700'000'000'123);
};

TEST_F(DeviceSettingsTest, HasDefaultsAndReadsWhateverWasWrittenLast) {
    EXPECT_TRUE(device.MusicEnabled.Get());
    EXPECT_FALSE(device.DebugMode.Get());
    EXPECT_EQ(device.LastLevel.Get(), "");
    // Written past the setting, straight into the store, to show that Get does not keep an older
    // value. Of these numbers 5 counts as true and -1 as false.
    store.SetInt("DebugAllowed", 5);
    EXPECT_TRUE(device.DebugMode.Get());
    store.SetInt("DebugAllowed", -1);
    EXPECT_FALSE(device.DebugMode.Get());
    device.MusicEnabled.Set(false);
    // The default of 7 tells a written 0 from a missing key.
    EXPECT_EQ(store.GetInt("Music", 7), 0);
}

// Counts without overlap, as it goes on behind each hit. The part must not be empty, or the loop
// would stay where it is.
int Count(const std::string& text, const std::string& part) {
    int count = 0;
    for (size_t at = 0; (at = text.find(part, at)) != text.npos; at += part.size()) ++count;
    return count;
}

// How often the setting of that name is used; many other things are called alike.
int CountUses(const std::string& code, const std::string& name) {
    // The sign before and the dot after keep a longer name that contains this one from being
    // counted.
    return Count(code, "." + name + ".") + Count(code, "->" + name + ".");
}

// Two settings with one key would be one, as such a line is easily copied. One that only its switch
// names does nothing, or nothing until somebody touches the switch.
TEST_F(DeviceSettingsTest, EachHasAKeyOfItsOwnAndIsObeyed) {
    const std::string text = ReadSources("src/app/settings", ".h");
    const std::string code = ReadSources("src", ".cpp");
    const std::string own = ReadSources("src/app/settings", ".cpp");
    const std::string switches = ReadSources("src/menus/profile", ".cpp");
    // Catches the member's name first and its key second. The raw string needs its own delimiter
    // because the pattern contains a bracket followed by a quote.
    const std::regex line(R"rx((\w+)\{(?:store|secrets|trail)_, "([^"]+)")rx");
    std::map<std::string, std::string> settings;
    for (std::sregex_iterator found(text.begin(), text.end(), line), end; found != end; ++found) {
        const std::string name = (*found)[1];
        const auto [first, isNew] = settings.emplace((*found)[2], name);
        EXPECT_TRUE(isNew) << "device_settings.h: " << name << " has the key of " << first->second;
        // The whole of src includes the switches, so a larger count means that somebody else uses
        // the setting too.
        if (CountUses(code, name) > CountUses(switches, name)) continue;
        // In its own sources a setting is called without an object before it, which CountUses does
        // not see.
        if (std::regex_search(own, std::regex("\\b" + name + "\\."))) continue;
        ADD_FAILURE() << "device_settings.h: nobody obeys " << name << " but its switch";
    }
    // Without this the test would pass if the folder or the pattern yielded nothing.
    EXPECT_TRUE(settings.contains("Music"));
}

TEST_F(DeviceSettingsTest, KeepsTheDeviceTokenAmongTheSecrets) {
    device.Ruvel.Set("secret");
    EXPECT_FALSE(store.HasKey("Ruvel"));
    EXPECT_EQ(secrets.GetString("Ruvel"), "secret");
}

TEST_F(DeviceSettingsTest, RemembersTheLastScreens) {
    for (const char* screen : {"A", "B", "", "C"}) device.AddSessionScreen(screen, now);
    EXPECT_EQ(device.SessionScreens.Get(), "A>B>C");
    EXPECT_EQ(device.SessionScreenTimestamp(), now);

    const std::string longest(126, 'x');
    // These are 2 + 126 = 128 characters. Adding ">X" makes 130, so the oldest two are cut off and
    // 128 remain.
    device.SessionScreens.Set("12" + longest);
    device.AddSessionScreen("X", now);
    EXPECT_EQ(device.SessionScreens.Get(), longest + ">X");

    device.ClearSessionScreens();
    EXPECT_FALSE(store.HasKey("SessionScreens") || store.HasKey("SessionStartTimestamp"));
    EXPECT_EQ(device.SessionScreenTimestamp(), DateTime());
}

TEST_F(DeviceSettingsTest, EachEnvironmentHasSettingsOfItsOwn) {
    EnvironmentPrefs prefs(store);
    EXPECT_EQ(prefs.GetKey("wins"), "env.Dev.wins");
    // Asking for a key uses the default environment without writing it down.
    EXPECT_FALSE(store.HasKey("EnvironmentPrefs.environment"));
    prefs.environment.Set("Live");
    EXPECT_EQ(prefs.GetKey("wins"), "env.Live.wins");
}

}  // namespace
}  // namespace grindle
