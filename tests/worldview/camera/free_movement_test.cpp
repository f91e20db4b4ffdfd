// Who waits for his next hero looks around.
#include <glm/geometric.hpp>

#include "config/gameplay/controls.h"
#include "engine/render/stage/camera.h"
#include "simulation/entities/entity.h"
#include "worldview/camera/follow_cam.h"
#include "worldview/support/screen_fixture.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

class FreeMovementTest : public ScreenTest {
  protected:
    FreeMovementTest() {
        CameraPresetTemplate preset;
        preset.rotationX = 54;
        preset.fov = 33;
        preset.distanceToTarget = 20;
        preset.freeCamMinZoom = 10;
        preset.freeCamMaxZoom = 30;
        content.Settings().cameraPresets.emplace_back(std::move(preset));
        // The hero has to stay dead for a whole test, and the longest one plays for almost eleven
        // seconds: 0.8 in Start, then forty drags of 0.2 and four rests of 0.5.
        content.Rules().steps[0]->respawnSeconds2dp = 6000;
    }
    void Start() {
        ScreenTest::Start();
        SceneObject& eye = engine.Create("eye", root);
        camera = &eye.Add<Camera>();
        eye.Add<FollowCam>();
        // Injection comes after both components are added, and the kill after the match has
        // started.
        scope->Inject(eye);
        Run(0.1);
        match->Kill(1);
        Run(0.7);
    }
    glm::vec3 GroundAt(glm::vec2 pixel) const {
        // Follows the ray through a pixel down to the plane at height 0, so the camera has to look
        // at the ground there.
        return camera->GetView().ThroughScreen(pixel).Hit({0, 0, 0}, {0, 1, 0}).value();
    }
    glm::vec3 Focus() const { return GroundAt(Middle()); }
    glm::vec2 Middle() const { return glm::vec2(engine.stage.screen.size) * 0.5f; }
    void Point(WindowEvent::Kind kind, glm::vec2 pixel) {
        // Each event gets its own short run, so it is handled before the next one comes. For the
        // wheel, the position carries the amount turned.
        engine.input.incoming.push_back({.kind = kind, .position = pixel});
        Run(0.05);
    }
    // Moves in two parts and leaves the pointer down, so the caller has to send PointerUp to let
    // go.
    void Drag(glm::vec2 way) {
        Point(WindowEvent::Kind::PointerDown, Middle());
        for (const float part : {0.5f, 1.0f}) {
            Point(WindowEvent::Kind::PointerMove, Middle() + way * part);
        }
    }

    Camera* camera = nullptr;
};

TEST_F(FreeMovementTest, TheGroundFollowsThePointerAndGlidesOn) {
    Start();
    const glm::vec3 held = Focus();
    const glm::vec2 way(-60, 40);
    Drag(way);
    // The spot that was in the middle has to lie under the pointer now.
    EXPECT_LT(glm::distance(GroundAt(Middle() + way), held), 0.01f);
    const glm::vec3 before = Focus();
    Point(WindowEvent::Kind::PointerUp, Middle() + way);
    Run(1);
    const glm::vec3 after = Focus();
    // A positive product means that the glide goes on in the direction of the drag; a second later
    // it must have come to rest.
    EXPECT_GT(glm::dot(after - before, before - held), 0);
    Run(0.2);
    EXPECT_EQ(Focus(), after);
}

TEST_F(FreeMovementTest, StaysOverTheArenaAndNearTheFallen) {
    Start();
    const glm::vec3 fallen = WorldViewUtils::ToVector3XZ(Hero(1).Position());
    for (const glm::vec2 way : {glm::vec2(400, 0), {-400, 0}, {0, 300}, {0, -300}}) {
        // Ten drags each way are meant to run into the bounds, and every direction starts from
        // where the last one ended.
        for (int i = 0; i < 10; ++i) {
            Drag(way);
            Point(WindowEvent::Kind::PointerUp, Middle() + way);
        }
        Run(0.5);
        const glm::vec3 focus = Focus();
        EXPECT_LT(glm::distance(focus, fallen), 15.1f);
        EXPECT_LT(std::abs(focus.x), 16) << way.x << " " << way.y;
        EXPECT_LT(std::abs(focus.z), 11) << way.x << " " << way.y;
        EXPECT_GT(glm::distance(focus, fallen), 5) << "it does move";
    }
}

TEST_F(FreeMovementTest, ZoomsWithinBounds) {
    Start();
    const glm::vec3 focus = Focus();
    for (const auto& [wheel, distance] : {std::pair(1.0f, 10.0f), {-1.0f, 30.0f}}) {
        for (int i = 0; i < 20; ++i) Point(WindowEvent::Kind::Wheel, {0, wheel});
        // Twenty turns go well past either end, so the distance stops at the preset's 10 and 30,
        // measured to a focus that must not shift while zooming.
        EXPECT_NEAR(glm::distance(camera->Object().transform.Position(), focus), distance, 0.01f);
    }
}

}  // namespace
}  // namespace grindle
