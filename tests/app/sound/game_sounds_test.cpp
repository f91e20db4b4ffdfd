/*
 * Checks that sounds and music follow the device settings. The fixture gives the engine a small
 * book of sounds and installs the app; the tests then change settings or call GameSounds and look
 * at the engine's audio, so the path from a setting to the engine is covered as well.
 */
#include "app/sound/game_sounds.h"

#include <gtest/gtest.h>

#include "app/app_installer.h"
#include "app/config/config.h"
#include "app/settings/device_settings.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "support/memory_resources.h"

namespace grindle {
namespace {

struct GameSoundsTest : testing::Test {
    GameSoundsTest() {
        engine.audio.SetBook(SoundBook(R"({
            "tap": {"tones": [{"notes": "C5"}]},
            "Music": {"group": "Music", "items": {
                "menu": {"loop": 1, "tones": [{"notes": "C4"}]},
                "match": {"loop": 1, "tones": [{"notes": "C4"}]}}}
        })"));
        // Switched off before the installation, so the first test sees whether a remembered value
        // is applied at the start.
        device.SfxEnabled.Set(false);
        app->Install([&] {
            app->BindInstance(engine);
            InstallApp(*app, resources, config, prototypes);
            InstallDevice(*app, device);
        });
    }

    MemoryResources resources;
    Config config{resources};
    Prototypes prototypes{resources};
    Engine engine;
    SettingsStore store;
    DeviceSettings device{store, store};
    const std::shared_ptr<Container> app = std::make_shared<Container>();
    GameSounds& Sounds() { return app->Get<GameSounds>(); }
};

TEST_F(GameSoundsTest, AreSwitchedAsTheDeviceRemembers) {
    EXPECT_FALSE(engine.audio.Post("tap"));
    device.SfxEnabled.Set(true);
    EXPECT_TRUE(engine.audio.Post("tap"));
}

TEST_F(GameSoundsTest, MusicComesBackWithTheTrackThatWasChosenMeanwhile) {
    EXPECT_TRUE(Sounds().SwitchMusic("menu"));
    EXPECT_TRUE(engine.audio.IsActive("Music"));
    device.MusicEnabled.Set(false);
    // With music off a known track is still accepted, though nothing sounds. An unknown one is
    // refused.
    EXPECT_TRUE(Sounds().SwitchMusic("match"));
    EXPECT_FALSE(Sounds().SwitchMusic("none"));
    EXPECT_FALSE(engine.audio.IsActive("Music"));

    // From here on each post has to succeed, so the return of the music may not ask for a sound
    // the book lacks.
    engine.audio.observer = [](const AudioPost& post) { EXPECT_TRUE(post.done) << post.event; };
    device.MusicEnabled.Set(true);
    EXPECT_TRUE(engine.audio.IsActive("Music"));
    Sounds().PauseMusic();
    // Setting the same value again must not end the pause.
    device.MusicEnabled.Set(true);  // as it was
    EXPECT_FALSE(engine.audio.IsActive("Music"));
}

}  // namespace
}  // namespace grindle
