#include "app/settings/device_settings.h"

#include <gtest/gtest.h>

#include "app/constants/environment_prefs.h"

namespace grindle {
namespace {

struct DeviceSettingsTest : testing::Test {
    SettingsStore store;
    SettingsStore secrets;
    DeviceSettings device{store, secrets};
    const DateTime now = UnixMsToDateTime(1'700'000'000'123);
};

TEST_F(DeviceSettingsTest, HasDefaultsAndReadsWhateverWasWrittenLast) {
    EXPECT_TRUE(device.MusicEnabled.Get());
    EXPECT_FALSE(device.DebugMode.Get());
    EXPECT_EQ(device.LastLevel.Get(), "");
    store.SetInt("DebugAllowed", 5);
    EXPECT_TRUE(device.DebugMode.Get());
    store.SetInt("DebugAllowed", -1);
    EXPECT_FALSE(device.DebugMode.Get());
    device.MusicEnabled.Set(false);
    EXPECT_EQ(store.GetInt("Music", 7), 0);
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
    EXPECT_FALSE(store.HasKey("EnvironmentPrefs.environment"));
    prefs.environment.Set("Live");
    EXPECT_EQ(prefs.GetKey("wins"), "env.Live.wins");
}

}  // namespace
}  // namespace grindle
