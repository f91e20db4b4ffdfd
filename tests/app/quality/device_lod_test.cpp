/*
 * Checks how memory and screen height give a level of detail, and how a level becomes the engine's
 * picture quality. The second test changes config, display and settings of one installed app step
 * by step, so each expectation rests on the steps before it.
 */
#include "app/quality/device_lod.h"

#include <gtest/gtest.h>

#include "app/app_installer.h"
#include "app/config/config.h"
#include "app/settings/device_settings.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/services/device_facts.h"
#include "support/memory_resources.h"

namespace grindle {
namespace {

TEST(DeviceLod, IsToldByMemoryAndScreen) {
    const struct {
        int memory, graphics, screenHeight;
        LodLevel level;
    } known[] = {
        {3072, 1024, 1920, LodLevel::High}, {2048, 768, 1920, LodLevel::Medium},
        {2048, 768, 2560, LodLevel::Low},   {4096, 500, 1080, LodLevel::Low},
        {4000, 4000, 1080, LodLevel::High}, {8000, 4000, 2880, LodLevel::Ultra},
        {8000, 0, 1080, LodLevel::Ultra},  // its graphics use the system's memory
    };
    for (const auto& test : known) {
        DeviceFacts device;
        device.memoryMegabytes = test.memory;
        device.graphicsMemoryMegabytes = test.graphics;
        EXPECT_EQ(GetLodFromDevice(device, test.screenHeight), test.level)
            << test.memory << " " << test.graphics;
    }
}

TEST(DeviceLod, DecidesWhatThePictureMayCost) {
    const MemoryResources resources;
    Config config(resources);
    Prototypes prototypes(resources);
    Engine engine;
    SettingsStore store;
    DeviceSettings device(store, store);
    // Forced, so that the level does not depend on the machine that runs the test.
    device.ForcedLod.Set(static_cast<int>(LodLevel::Low));
    const auto app = std::make_shared<Container>();
    app->Install([&] {
        app->BindInstance(engine);
        InstallApp(*app, resources, config, prototypes);
        InstallDevice(*app, device);
    });
    EXPECT_EQ(engine.stage.quality, PictureQuality()) << "before there are rules";

    const auto rules = std::make_shared<GameConfig>();
    rules->Settings.Make().lodQualitySettings = true;
    rules->Settings->lodUncapFps = 200;
    // Handing over the config is enough to have the quality worked out again; nobody calls
    // DeviceLod for it.
    config.Game.Set(rules);
    EXPECT_EQ(engine.stage.quality.framesPerSecond, 30);
    EXPECT_LT(engine.stage.quality.particles, 0.5f);

    auto& lod = app->Get<DeviceLod>();
    lod.SetDisplay({.size = {2560, 1440}, .dpi = 500});
    EXPECT_EQ(lod.ScreenRatio(), 1) << "not asked for";
    // The config shares this object, so the change is seen by the next ScreenRatio without another
    // Set.
    rules->Settings->lodScreenPixels = true;
    // Half of 500 dpi still leaves 250. At 300 only 150 would be left, and the ratio stays 1.
    EXPECT_EQ(lod.ScreenRatio(), 0.5f);
    lod.SetDisplay({.size = {2560, 1440}, .dpi = 300});
    EXPECT_EQ(lod.ScreenRatio(), 1) << "not worth it";

    // The setting takes effect at once as well, and High means the default quality.
    device.ForcedLod.Set(static_cast<int>(LodLevel::High));
    EXPECT_EQ(engine.stage.quality, PictureQuality());
}

}  // namespace
}  // namespace grindle
