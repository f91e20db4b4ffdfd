/*
 * Checks that an element follows an object on screen, stops at the edge when the object leaves,
 * and stays there once the object is destroyed.
 */
#include "worldview/overlays/world_tracker_with_offscreen.h"

#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"
#include "uikit/root_fixture.h"

namespace grindle {
namespace {

TEST_F(RootUiTest, AnElementWaitsAtTheEdgeForWhatItFollows) {
    SceneObject& eye = engine.Create("camera");
    eye.Add<Camera>();
    eye.transform.SetPosition({0, 0, -10});
    SceneObject& thing = engine.Create("thing");
    SceneObject& element = engine.Create("element", &root->BottomLayer());
    auto& rect = element.Add<UiRect>();
    rect.SetSizeDelta({60, 40});
    auto& tracker = element.Add<WorldTrackerWithOffscreen>();
    tracker.bounds = {0, 0, 10, 5};
    // Otherwise the element would go with the thing it tracks, and its last place could not be
    // read below.
    tracker.DestroyOnTrackingTransformLost = false;
    tracker.Track(thing, {0, 0}, {0, 0, 0});
    EXPECT_TRUE(tracker.IsOnScreen());
    EXPECT_EQ(rect.AnchoredPosition(), glm::vec2(0, 0));

    thing.transform.SetPosition({100, 100, 0});
    Run(0.05);
    EXPECT_FALSE(tracker.IsOnScreen());
    // Half the screen, less half the element, less the margin: 460 to the right and 225 up.
    EXPECT_EQ(rect.AnchoredPosition(), glm::vec2(500 - 30 - 10, 250 - 20 - 5));
    thing.Destroy();
    Run(0.1);
    EXPECT_EQ(rect.AnchoredPosition(), glm::vec2(460, 225));
}

}  // namespace
}  // namespace grindle
