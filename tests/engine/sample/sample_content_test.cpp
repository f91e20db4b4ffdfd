/*
 * Loads the sample's scene from the packed resources, then builds its hud in an engine and
 * switches the music off through the hud's toggle.
 */
#include "engine/sample/sample_content.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/ui/controls/toggle.h"
#include "foundation/platform/packed_resources.h"

namespace grindle {
namespace {

TEST(SampleContent, TheSampleLoads) {
    const PackedResources resources;
    SampleContent content(resources);
    EXPECT_NO_THROW(content.Find("sample/scene"));
}

TEST(SampleContent, SwitchesItsMusic) {
    const PackedResources resources;
    SampleContent content(resources);
    Engine engine;
    engine.audio.SetBook(content.Sounds());
    const SceneObject& panel =
        *engine.Instantiate(content.Find("sample/hud")).FindInChildren("sound");
    EXPECT_TRUE(engine.audio.IsActive("Music"));
    EXPECT_FLOAT_EQ(engine.audio.Volume("Music"), 0.6f);
    // No frame runs between this and the next check, so the toggle must reach the audio at once.
    panel.FindInChildren("on")->Get<Toggle>()->SetOn(false);
    EXPECT_FALSE(engine.audio.IsActive("Music"));
}

}  // namespace
}  // namespace grindle
