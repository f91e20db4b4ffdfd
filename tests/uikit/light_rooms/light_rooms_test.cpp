/*
 * Checks which of several light rooms have their camera switched on, how an image renders a room
 * into a texture of its own size, and that QZPost switches itself off on a camera outside a room.
 * Rooms compete by the layer bits of their cameras, and the one that became active last wins. The
 * state is read from the active flag of the camera's object, which the room controls.
 */
#include "engine/prototypes/prototypes.h"
#include "engine/render/stage/stage_components.h"
#include "engine/ui/ui_components.h"
#include "support/captured_log.h"
#include "support/memory_resources.h"
#include "uikit/light_rooms/camera_view_image.h"
#include "uikit/light_rooms/qz_post.h"
#include "uikit/root_fixture.h"
#include "uikit/uikit_components.h"

namespace grindle {
namespace {

class LightRoomsTest : public RootUiTest {
  protected:
    LightRoomsTest() {
        RegisterStageComponents(prototypes);
        RegisterUiComponents(prototypes);
        RegisterUiKitComponents(prototypes);
    }
    RenderingLightRoom& Room(uint32_t layers) {
        SceneObject& object = engine.Create("room");
        // The room is put together while inactive, so that its camera, layers and light are set
        // before it is switched on and competes with others.
        object.SetActive(false);
        auto& room = object.Add<RenderingLightRoom>();
        room.cam = &engine.Create("camera", &object).Add<Camera>();
        room.cam->layers = layers;
        room.light = &engine.Create("lamp", &object).Add<Light>();
        return room;
    }

    MemoryResources resources;
    Prototypes prototypes{resources};
};

TEST_F(LightRoomsTest, OfThoseOnOneLayerTheLatestIsLit) {
    // The first two share layer 24, as 3 << 24 covers 24 and 25. The last two share layer 31 and
    // are nevertheless both lit, so that layer is not contested.
    RenderingLightRoom* rooms[] = {&Room(1u << 24), &Room(3u << 24), &Room(1u << 26),
                                   &Room(1u << 31), &Room(1u << 31)};
    const auto lit = [&] {
        std::string text;
        for (const RenderingLightRoom* room : rooms) {
            text += room->cam->Object().Active() ? 'x' : '-';
        }
        return text;
    };
    for (RenderingLightRoom* room : rooms) room->Object().SetActive(true);
    EXPECT_EQ(lit(), "-xxxx");
    // With rendering disabled, the first room does not take over when the second one leaves layer
    // 24.
    rooms[0]->SetRenderingEnabled(false);
    rooms[1]->Object().SetActive(false);
    EXPECT_EQ(lit(), "--xxx") << "its owner does not want it";
    rooms[0]->SetRenderingEnabled(true);
    EXPECT_EQ(lit(), "x-xxx");
    rooms[1]->Object().SetActive(true);
    // Switching the first room off and on makes it the latest, so it takes the layer back from the
    // second.
    rooms[0]->Object().SetActive(false);
    rooms[0]->Object().SetActive(true);
    EXPECT_EQ(lit(), "x-xxx") << "it came last, though it had to wait before";
}

TEST_F(LightRoomsTest, AnImageShowsItsRoomInItsOwnSize) {
    resources.texts["Managed/view"] = R"({
        "UiRect": {"sizeDelta": [200, 100]}, "UiImage": {}, "CameraViewImage": {"lightRoom": "room"},
        "children": {"room": {"RenderingLightRoom": {"cam": "camera"}, "children": {
            "camera": {"Camera": {"layers": 16777216}, "QZPost": {}}, "lamp": {"Light": {}}}}}})";
    SceneObject& view = engine.Instantiate(*prototypes.Find("view"), &top);
    const auto& room = *view.FindFirst<RenderingLightRoom>();
    auto& image = *view.Get<UiImage>();
    EXPECT_FALSE(room.cam->Object().Active());
    Run(0.05);
    EXPECT_TRUE(image.Enabled());
    EXPECT_TRUE(room.cam->Object().Active());
    const std::shared_ptr<Texture> first = room.cam->target;
    EXPECT_EQ(first->Width(), 200);
    // The lamp takes over the layers of the camera, 16777216, which is bit 24. Subjects get the
    // index of that bit as their layer, together with their children.
    EXPECT_EQ(room.light->layers, room.cam->layers);

    SceneObject& hero = engine.Create("hero");
    SceneObject& arm = engine.Create("arm", &hero);
    view.Get<CameraViewImage>()->AddSubject(hero);
    EXPECT_EQ(arm.layer, 24);

    // A difference of 2 units keeps the texture, one of 3 makes a new one, so small changes of
    // size do not allocate each time.
    view.Get<UiRect>()->SetSizeDelta({202, 100});
    Run(0.05);
    EXPECT_EQ(room.cam->target, first);
    view.Get<UiRect>()->SetSizeDelta({203, 100});
    Run(0.05);
    EXPECT_EQ(room.cam->target->Width(), 203);
}

TEST_F(LightRoomsTest, ScenesDoNotGlow) {
    // The log has to be captured before QZPost is added, since the message is written then.
    CapturedLog log;
    SceneObject& eye = engine.Create("eye");
    eye.Add<Camera>();
    EXPECT_FALSE(eye.Add<QZPost>().Enabled());
    EXPECT_FALSE(eye.Get<Camera>()->glow);
    EXPECT_NE(log.Take().find("There is no glow here"), std::string::npos);
}

}  // namespace
}  // namespace grindle
