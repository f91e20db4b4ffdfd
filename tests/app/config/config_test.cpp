#include "app/config/config.h"

#include <gtest/gtest.h>

#include "app/settings/device_settings.h"
#include "config/root/game_config.h"
#include "foundation/platform/app_version.h"
#include "support/captured_log.h"
#include "support/memory_resources.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

Bytes GameData(const std::string& version) {
    GameConfig config;
    config.version = version;
    config.uiFrontEnd.Make();
    return config.ToBytes();
}

struct ConfigTest : testing::Test {
    ConfigTest() {
        const Bytes packaged = GameData("packaged");
        resources.texts["GameConfig"] = std::string(packaged.begin(), packaged.end());
    }
    Config Run() { return Config(resources, folder.Path(), device); }

    CapturedLog log;
    MemoryResources resources;
    const TemporaryFolder folder;
    SettingsStore store;
    DeviceSettings device{store, store};
};

TEST_F(ConfigTest, ADownloadedGameLastsUntilTheProgramIsUpdatedItsTextsLonger) {
    LangConfig texts;
    texts.version = "downloaded";
    {
        Config config = Run();
        EXPECT_EQ(config.Game.Version(), "packaged");
        config.Game.Save(GameData("downloaded"));
        config.Lang.Save(texts.ToBytes());
    }
    EXPECT_EQ(Run().Game.Version(), "downloaded");

    EXPECT_EQ(store.GetString("LastConfigAppVersion"), kAppVersion);
    store.SetString("LastConfigAppVersion", "0.1");
    Config updated = Run();
    EXPECT_EQ(updated.Game.Version(), "packaged");
    EXPECT_EQ(updated.Lang.Version(), "downloaded");
    EXPECT_EQ(Run().Game.Version(), "packaged");
}

TEST_F(ConfigTest, ADownloadWithoutScreensIsNotTaken) {
    GameConfig bare;
    bare.version = "bare";
    device.LastConfigLoadAppVersion.Set(kAppVersion);
    {
        Config config = Run();
        EXPECT_THROW(config.Game.Set(bare.ToBytes()), Error);
        EXPECT_EQ(config.Game.Version(), "packaged");
        config.Game.Save(bare.ToBytes());
    }
    EXPECT_EQ(Run().Game.Version(), "packaged");
    EXPECT_FALSE(std::filesystem::exists(folder / "GameConfig.bytes"));
}

}  // namespace
}  // namespace grindle
