/*
 * Checks that listener and volume components pass their settings on to the audio of the engine.
 */
#include "engine/audio/audio_components.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"

namespace grindle {
namespace {

TEST(AudioComponents, ListenAndSetVolumesWhileTheyAreThere) {
    Engine engine;
    SceneObject& ears = engine.Create("ears");
    ears.Add<AudioListener>();
    EXPECT_EQ(engine.audio.listener.Get(), &ears);
    SceneObject& others = engine.Create("others");
    others.Add<AudioListener>();
    // The other active listener takes over, and when that one is switched off too, nobody listens.
    ears.SetActive(false);
    EXPECT_EQ(engine.audio.listener.Get(), &others);
    others.SetActive(false);
    EXPECT_EQ(engine.audio.listener.Get(), nullptr);

    // The name of the object selects the group. A group that was never set has full volume.
    engine.Create("Music").Add<AudioVolume>().SetVolume(0.3f);
    EXPECT_EQ(engine.audio.Volume("Music"), 0.3f);
    EXPECT_EQ(engine.audio.Volume("Sfx"), 1);
}

}  // namespace
}  // namespace grindle
