/*
 * Checks how GameFeatures saves, loads and deletes sets of flags by name, and what it falls back
 * to. Injection is what starts an object, and both objects here share one settings store, so the
 * second begins with what the test has left there.
 */
#include "app/features/game_features.h"

#include <gtest/gtest.h>

#include "app/settings/device_settings.h"
#include "engine/container/container.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

TEST(GameFeaturesTest, SetsAreKeptByNameAndAStartBeginsWithTheFirst) {
    CapturedLog log;
    SettingsStore store;
    DeviceSettings device{store, store};
    Container app;
    app.BindInstance(device);
    const auto start = [&](GameFeatures& features) { app.Inject(features); };

    GameFeatures features;
    start(features);
    EXPECT_EQ(features.Instance.UI_FeaturesUISize, 34);
    EXPECT_FALSE(features.Load("B"));
    features.Instance.Multiplayer_MaxPlayers = 3;
    features.Instance.Multiplayer_Override = MultiplayerMode::VexaSyncTcp;
    features.Save("A");
    // Changed after saving, so that Load has something to undo: 4 goes back to 3.
    features.Instance.Multiplayer_MaxPlayers = 4;
    EXPECT_TRUE(features.Load("A"));
    EXPECT_EQ(features.Instance.Multiplayer_MaxPlayers, 3);

    // Names a single flag. Reset takes the others from the defaults and not from the values in
    // use, so MaxPlayers drops from 3 to 0.
    store.SetString("FeatureFlags_DEFAULT", R"({"GFX_VfxEnabled":false})");
    features.Reset();
    EXPECT_FALSE(features.Instance.GFX_VfxEnabled);
    EXPECT_TRUE(features.Instance.UI_CooldownRingFillsUp);
    EXPECT_EQ(features.Instance.Multiplayer_MaxPlayers, 0);
    features.Delete(GameFeatures::kFirst);
    features.Reset();
    EXPECT_TRUE(features.Instance.GFX_VfxEnabled);

    // A set that cannot be read is logged and replaced by the defaults; starting does not throw.
    store.SetString("FeatureFlags_DEFAULT", "{broken");
    GameFeatures next;
    start(next);
    EXPECT_NE(log.Take().find("Error deserializing feature config"), std::string::npos);
    EXPECT_TRUE(next.Instance.GFX_VfxEnabled);
}

}  // namespace
}  // namespace grindle
