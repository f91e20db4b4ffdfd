/*
 * Writes settings with one store and reads them with another on the same file, so that what is
 * compared has been through the disk. Further tests start from a file that cannot be parsed and
 * from a path that cannot be read as a file, which must end differently.
 */
#include "engine/services/settings_store.h"

#include <gtest/gtest.h>

#include <fstream>

#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

TEST(SettingsStoreTest, ValuesSurviveTheProgram) {
    const TemporaryFolder folder;
    const auto file = folder / "settings.json";
    {
        // Save is not called here, so the values have to be written by the time the store ends.
        SettingsStore store(file);
        store.SetInt("Music", 1);
        // A whole number must still come back as a float: GetInt below finds no integer and
        // returns its default, 7.
        store.SetFloat("Volume", 1.0f);
        store.SetString("Name", "Zo\xC3\xAB \"]");
        store.SetInt("Old", 3);
        store.DeleteKey("Old");
    }
    const auto access = std::filesystem::status(file).permissions();
    EXPECT_EQ(access, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);

    SettingsStore store(file);
    EXPECT_EQ(store.GetInt("Music"), 1);
    EXPECT_EQ(store.GetFloat("Volume"), 1.0f);
    EXPECT_EQ(store.GetString("Name"), "Zo\xC3\xAB \"]");
    EXPECT_FALSE(store.HasKey("Old"));
    // Values of another kind, and none at all.
    EXPECT_EQ(store.GetInt("Volume", 7), 7);
    EXPECT_EQ(store.GetString("Nothing", "x"), "x");
    store.DeleteAll();
    store.Save();
    EXPECT_FALSE(SettingsStore(file).HasKey("Music"));
}

TEST(SettingsStoreTest, ABrokenFileIsReportedAndStartsAnew) {
    const TemporaryFolder folder;
    const auto file = folder / "settings.json";
    std::ofstream(file) << "{\"Music\": ";
    CapturedLog log;
    SettingsStore store(file);
    EXPECT_TRUE(log.Take().starts_with("Cannot read the settings in"));
    EXPECT_FALSE(store.HasKey("Music"));
    store.SetInt("Music", 0);
    store.Save();
    EXPECT_TRUE(SettingsStore(file).HasKey("Music"));
    // The broken text is kept aside, not lost: its 10 bytes are those written at the start of the
    // test.
    EXPECT_EQ(std::filesystem::file_size(store.TakeOldFile()), 10u);
}

TEST(SettingsStoreTest, AFileThatCannotBeReadNowIsNotReplaced) {
    const TemporaryFolder folder;
    std::filesystem::create_directory(folder / "settings.json");
    // Starting anew here would hide settings that may be readable later, so the constructor throws
    // instead.
    EXPECT_THROW(SettingsStore(folder / "settings.json"), FileError);
    EXPECT_TRUE(std::filesystem::is_directory(folder / "settings.json"));
}

}  // namespace
}  // namespace grindle
