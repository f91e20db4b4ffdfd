/*
 * Puts scene objects on an engine's stage and checks both what game logic learns from it without a
 * window and what StagePainter makes of it. Cameras, lights, meshes and particle systems are
 * components of the objects; the painter draws what the cameras see and then the flat overlay.
 * Most tests take a picture, change one component and take another. As the painter keeps parts of
 * pictures that stay the same, its results are also compared with those of a new painter that has
 * kept nothing.
 */
#include "engine/render/stage/stage.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/quaternion.hpp>
#include <memory>

#include "engine/frame/engine.h"
#include "engine/render/mesh/mesh_builder.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/light.h"
#include "engine/render/stage/mesh_drawable.h"
#include "engine/render/stage/particle_system.h"
#include "engine/render/stage/stage_painter.h"
#include "engine/render/stage/world_sprites.h"
#include "engine/support/pixels.h"
#include "engine/support/test_font.h"
#include "engine/window/window.h"

namespace grindle {
namespace {

constexpr Colour kRed{1, 0, 0};
constexpr Colour kGreen{0, 1, 0};
constexpr Colour kBlue{0, 0, 1};

// Two units wide, which is 20 pixels in the painter's tests: at the origin it covers 40 to 60.
std::shared_ptr<const Mesh> Cube() {
    MeshBuilder builder;
    builder.Box({0, 0, 0}, {2, 2, 2});
    return builder.Build();
}

// A stage without a window.
TEST(Stage, AnswersWhatGameLogicAsks) {
    Engine engine;
    engine.stage.screen.size = {200, 100};
    EXPECT_EQ(engine.stage.MainCamera(), nullptr);

    Camera& second = engine.Create("second").Add<Camera>();
    Camera& first = engine.Create("first").Add<Camera>();
    Camera& mirror = engine.Create("mirror").Add<Camera>();
    // The lowest order of all, but a camera that draws into a texture is passed over. Among the
    // others the lowest order wins, as long as its object is active.
    mirror.order = -2;
    mirror.target = std::make_shared<Texture>(10, 10);
    first.order = -1;
    EXPECT_EQ(engine.stage.MainCamera(), &first);
    first.Object().SetActive(false);
    EXPECT_EQ(engine.stage.MainCamera(), &second);

    second.Object().transform.SetPosition({3, 0, -10});
    // The point lies straight ahead of the camera and so in the middle of a screen of 200 by 100.
    EXPECT_EQ(glm::vec2(second.GetView().ToScreen({3, 0, 0})), glm::vec2(100, 50));
}

TEST(Stage, EffectsEndAsAWhole) {
    Engine engine;
    SceneObject& effect = engine.Create("effect");
    auto& parent = effect.Add<ParticleSystem>();
    auto& child = engine.Create("child", &effect).Add<ParticleSystem>();
    // The parent's last particle ends after 0.1 + 0.2 seconds, well before the ten frames of 0.05
    // are over. The child goes on, with about 100 * 0.5 particles at a time.
    parent.style = {.duration = 0.1f, .burst = 5, .lifetime = 0.2f};
    child.style = {.looping = true, .rate = 100, .lifetime = 0.5f};
    const auto run = [&](int frames) {
        for (int i = 0; i < frames; ++i) engine.RunFrame(0.05);
    };
    run(1);
    EXPECT_EQ(parent.Count(), 5u);
    run(9);
    EXPECT_NEAR(static_cast<double>(child.Count()), 42, 8);
    // With false the question is about this system alone; otherwise its children count too.
    EXPECT_FALSE(parent.Alive(false));
    EXPECT_TRUE(parent.Alive());
    parent.Stop();
    // Stop ends only the emission, also in the child. What is in the air lives on for up to 0.5
    // seconds, and the twelve frames last 0.6.
    EXPECT_TRUE(parent.Alive());
    run(12);
    EXPECT_FALSE(parent.Alive());
    parent.Play(false);
    EXPECT_FALSE(child.Playing());
}

// Shows a picture on the whole screen.
struct Overlay : Live {
    // Must be set before the stage is painted, since Draw follows the pointer unchecked.
    std::shared_ptr<Texture> picture;
    void Draw(SpriteBatch& batch) { batch.Picture(*picture, {{0, 0}, {100, 100}}); }
};

// A small box, and a small picture in a corner.
struct Flat : Live {
    Colour colour = kRed;
    glm::vec2 place{10, 10};
    std::shared_ptr<Texture> picture = std::make_shared<Texture>(Image(1, 1, kBlue));
    void Draw(SpriteBatch& batch) {
        batch.Box(Rect::At(place, {10, 10}), 3, {.colour = colour});
        batch.Picture(*picture, {{80, 80}, {90, 90}});
    }
};

class StagePainterTest : public testing::Test {
  protected:
    // The body runs after all members are built, so the window, the engine and the camera can be
    // used here although they are declared below.
    StagePainterTest() {
        engine.stage.screen = window.GetScreen();
        engine.stage.lighting.ambientMode = AmbientMode::Flat;
        engine.stage.lighting.ambientLight = kWhite;
        camera.background = {0, 0, 0, 1};
        camera.lens.height = 10;  // a unit is ten pixels
        camera.Object().transform.SetPosition({0, 0, -20});
    }
    MeshRenderer& Box(Colour colour, glm::vec3 place) {
        auto& box = engine.Create("box").Add<MeshRenderer>();
        box.mesh = cube;
        // Each box gets a material of its own, so colouring one leaves the others alone.
        box.OwnMaterial().colour = colour;
        box.Object().transform.SetPosition(place);
        return box;
    }
    std::string Shown(int x, int y) {
        // Every call paints the whole stage again, at time 0, so two checks in a row look at two
        // pictures.
        painter.Draw(engine.stage, 0);
        return ColourAt(painter.GetRenderer().Read(), x, y);
    }

    static constexpr Colour kWhite{0.5f, 0.5f, 0.5f};
    Window window{{.size = {100, 100}, .offscreen = true}};
    StagePainter painter{TestFont()};
    Engine engine;
    // Belongs to the engine, which therefore has to be declared before it.
    Camera& camera = engine.Create("camera").Add<Camera>();
    Overlay overlay;
    std::shared_ptr<const Mesh> cube = Cube();
};

TEST_F(StagePainterTest, ShowsWhatIsActiveAndOnTheCamerasLayers) {
    MeshRenderer& box = Box(kRed, {0, 0, 0});
    // Stands behind the red box and shows only when that one is not drawn.
    Box(kGreen, {0, 0, 5});
    EXPECT_EQ(Shown(50, 50), "red");
    box.Object().layer = 3;
    // Layers are bits of a mask: this one has all of them but bit 3, where the red box now is.
    camera.layers = ~(1u << 3);
    EXPECT_EQ(Shown(50, 50), "green");
    camera.layers = kSceneLayers;
    EXPECT_EQ(Shown(50, 50), "red");
    box.SetEnabled(false);
    EXPECT_EQ(Shown(50, 50), "green");
    box.SetEnabled(true);
    box.Object().Destroy();
    // Destroy is given a frame to take effect; after it the reference to the box must not be used.
    engine.RunFrame(0.1);
    EXPECT_EQ(Shown(50, 50), "green");
}

TEST_F(StagePainterTest, EnlargesWhatHasFewerPixelsThanTheWindow) {
    Box(kRed, {0, 0, 0});
    Flat flat;
    engine.stage.overlay.Add(Bind<&Flat::Draw>(&flat));
    // The stage is half as large as the window, so everything is doubled. The cube still covers 40
    // to 60 in the window, and the flat box from 10 to 20 appears at 20 to 40.
    engine.stage.screen.size = {50, 50};
    painter.window = window.GetScreen().size;
    EXPECT_EQ(Shown(50, 50), "red");
    EXPECT_EQ(Shown(65, 50), "dark");
    EXPECT_EQ(Shown(30, 30), "red") << "what lies flat on it";
    painter.window.reset();
    engine.stage.screen.size = {100, 100};
    EXPECT_EQ(Shown(50, 50), "red");
}

TEST_F(StagePainterTest, AnOwnMaterialChangesOneObjectAlone) {
    MeshRenderer& left = Box(kRed, {-2, 0, 0});
    MeshRenderer& right = Box(kRed, {2, 0, 0});
    // Both objects now point to one material, so a change made through the left one shows on the
    // right.
    right.material = left.material;
    left.material->colour = kGreen;
    EXPECT_EQ(Shown(70, 50), "green");
    // Gives the right object a copy before it is coloured, which is why the left one stays green.
    right.OwnMaterial().colour = kBlue;
    EXPECT_EQ(Shown(70, 50), "blue");
    EXPECT_EQ(Shown(30, 50), "green");
}

TEST_F(StagePainterTest, SkinFollowsBonesThatMoveAndStaysWhereTheyEnded) {
    SceneObject& hero = engine.Create("hero");
    hero.transform.SetPosition({-3, 0, 0});
    SceneObject& bone = engine.Create("bone", &hero);
    bone.transform.SetLocalPosition({0, 1, 0});
    auto& skin = hero.Add<SkinnedMeshRenderer>();
    MeshBuilder builder;
    builder.Bone("bone").Box({0, 0, 0}, {2, 2, 2});
    skin.mesh = builder.Build();
    skin.OwnMaterial() = {.shader = Shader::Character, .colour = kRed};
    // The mesh was set after the component had been added, so this is called by hand once the mesh
    // and the bone it names are both there.
    skin.OnCreate();
    EXPECT_EQ(Shown(20, 50), "red");
    // The hero stands at -3, so the bone comes to x = 3, which is pixel 80.
    bone.transform.SetLocalPosition({6, 1, 0});
    EXPECT_EQ(Shown(20, 50), "dark");
    EXPECT_EQ(Shown(80, 50), "red");
    // The skin must not reach for the object that is gone but keep the last place it had.
    bone.DestroyNow();
    EXPECT_EQ(Shown(80, 50), "red");
}

TEST_F(StagePainterTest, CamerasDrawOverEachOtherAndIntoTextures) {
    Box(kRed, {0, 0, 0});
    Camera& other = engine.Create("other").Add<Camera>();
    other.lens.height = 10;
    // From here the cube lies three units to the right, at pixel 80.
    other.Object().transform.SetPosition({-3, 0, -20});
    other.background = {0, 1, 0, 1};
    other.order = 1;
    // The higher order draws later, and its opaque background covers the first camera's cube.
    EXPECT_EQ(Shown(50, 50), "green");
    // Now the second camera leaves what is there, and both views of the cube can be seen.
    other.keepsPicture = true;
    EXPECT_EQ(Shown(50, 50), "red");
    EXPECT_EQ(Shown(80, 50), "red");
    other.keepsPicture = false;
    // Drawing into a texture takes its view off the window, so pixel 80 has nothing left.
    other.target = std::make_shared<Texture>(20, 20);
    EXPECT_EQ(Shown(50, 50), "red");
    EXPECT_EQ(Shown(80, 50), "dark");
}

// A small studio beside the scene: its light and its subjects are for its own camera alone.
TEST_F(StagePainterTest, LightRoomsStandApart) {
    constexpr int kLayer = 25;
    // With no ambient light, a white box shows just the colour of the light that reaches it.
    engine.stage.lighting.ambientLight = {0, 0, 0};
    const auto shine = [&](Colour colour, uint32_t layers) {
        auto& light = engine.Create("sun").Add<Light>();
        light.colour = colour;
        light.intensity = 2;
        light.layers = layers;
    };
    shine(kRed, kSceneLayers);
    shine(kGreen, 1u << kLayer);
    MeshRenderer& box = Box({1, 1, 1}, {0, 0, 0});
    Camera& eye = engine.Create("eye").Add<Camera>();
    eye.layers = 1u << kLayer;
    eye.lens.height = 1;
    eye.Object().transform.SetPosition({0, 0, -20});
    EXPECT_EQ(Shown(50, 50), "red");
    // The eye is switched on, yet it neither becomes the main camera nor draws on the window.
    EXPECT_EQ(engine.stage.MainCamera(), &camera);

    box.Object().layer = kLayer;
    EXPECT_EQ(Shown(50, 50), "dark");
    const auto picture = std::make_shared<Texture>(20, 20);
    int taken = 0;
    // This only leaves an order: the picture is taken, and the callback called, when the stage is
    // next painted.
    eye.DrawOnce(picture, [&] { ++taken; });
    engine.stage.overlay.Add(Bind<&Overlay::Draw>(&overlay));
    overlay.picture = picture;
    EXPECT_EQ(taken, 0);
    // The texture has to be drawn before the overlay that shows it, or this frame would still lack
    // it.
    EXPECT_EQ(Shown(50, 50), "green") << "in the same frame";
    // A second shot would now find nothing, so the green that remains proves that the texture was
    // left alone.
    box.SetEnabled(false);
    EXPECT_EQ(Shown(50, 50), "green") << "and only once";
    EXPECT_EQ(taken, 1);
    // With no painter the callback comes at once, so whoever waits for the picture is not left
    // waiting.
    engine.stage.hasPainter = false;
    eye.DrawOnce(picture, [&] { ++taken; });
    EXPECT_EQ(taken, 2) << "nobody would ever draw it";
}

TEST_F(StagePainterTest, BrightThingsGlowInPicturesOfTheirOwn) {
    Box(kRed, {0, 0, 0});
    camera.target = std::make_shared<Texture>(100, 100);
    const auto redBeside = [&] {
        // The camera fills its texture first, and the second painting shows it on the window
        // through the overlay.
        painter.Draw(engine.stage, 0);
        overlay.picture = camera.target;
        // The lambda runs twice, and the overlay must not be entered twice.
        engine.stage.overlay.AddUnique(Bind<&Overlay::Draw>(&overlay));
        painter.Draw(engine.stage, 0);
        // The cube ends at pixel 60, so red at 63 can only come from the glow.
        return painter.GetRenderer().Read().At(63, 50).r;
    };
    EXPECT_EQ(redBeside(), 0);
    camera.glow = Glow{.intensity = 1};
    EXPECT_GT(redBeside(), 20);
}

// Whether two colours are alike, but for rounding.
bool AreAlike(Colour32 a, Colour32 b) {
    // Bytes widen to int before they are subtracted, so differences may be negative. Alpha is not
    // compared.
    return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) < 4;
}

// Pictures have to look as if none had been kept before.
TEST_F(StagePainterTest, WhatStaysTheSameIsPaintedOnceAndWhatChangesAtOnce) {
    MeshRenderer& box = Box(kRed, {-3, 0, 0});
    MeshRenderer& ghost = Box(kBlue, {3, 3, 0});
    Camera& mirror = engine.Create("mirror").Add<Camera>();
    mirror.target = std::make_shared<Texture>(20, 20);
    mirror.Object().SetActive(false);
    Flat flat;
    engine.stage.overlay.Add(Bind<&Flat::Draw>(&flat));
    float seconds = 0;
    const auto drawn = [&](StagePainter& by) {
        by.Draw(engine.stage, seconds);
        return by.GetRenderer().Read().pixels;
    };
    drawn(painter);
    // Counted in the first picture, when nothing can have been kept yet; it is the measure for all
    // later ones.
    const int all = painter.GetRenderer().Drawn().triangles;

    // The changes add up and their order matters: the moving lines need the shader set one step
    // before, and the mirror can change visibly only once its texture is on the screen.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"nothing", [] {}},
        {"a mesh moves",
         [&] {
             box.Object().transform.SetPosition({0, -2, 1});
         }},
        {"a mesh changes its colour", [&] { box.OwnMaterial().colour = kGreen; }},
        {"a mesh is another one",
         [&] {
             MeshBuilder builder;
             builder.Box({0, 0, 0}, {1, 1, 1});
             box.mesh = builder.Build();
         }},
        {"a mesh goes", [&] { box.SetEnabled(false); }},
        {"a mesh has moving lines", [&] { ghost.OwnMaterial().shader = Shader::Hologram; }},
        {"they move", [&] { seconds += 0.05f; }},
        {"something flat moves",
         [&] {
             flat.place = {14, 40};
         }},
        {"it changes its colour", [&] { flat.colour = kBlue; }},
        {"a picture has new pixels", [&] { flat.picture->SetPixels(Image(1, 1, kGreen)); }},
        {"a picture gives way to another in its place",
         [&] {
             // Letting go of the old texture first allows the new one to take the same address,
             // where it could be mistaken for it.
             flat.picture = nullptr;
             flat.picture = std::make_shared<Texture>(Image(1, 1, kRed));
         }},
        {"it becomes what a camera sees",
         [&] {
             flat.picture = mirror.target;
             // The mirror has been inactive so far, so its texture is drawn from here on only.
             mirror.Object().SetActive(true);
         }},
        {"which changes", [&] { mirror.background = kGreen; }},
        {"the sun sets",
         [&] {
             engine.stage.lighting.ambientLight = {0.2f, 0.1f, 0.1f};
         }},
        {"the sky clears", [&] { camera.background = kBlue; }},
        {"the camera moves",
         [&] {
             camera.Object().transform.SetPosition({1, 0, -20});
         }},
        {"the window is smaller",
         [&] {
             engine.stage.screen.size = {90, 80};
         }},
    };
    for (const auto& [name, change] : changes) {
        for (int i = 0; i < 20; ++i) drawn(painter);  // long enough to be kept
        // Fewer triangles than at first mean that parts of the picture were taken from what was
        // kept.
        EXPECT_LT(painter.GetRenderer().Drawn().triangles, all) << "before " << name;
        change();
        const auto seen = drawn(painter);
        // A new painter has nothing to reuse, so its picture shows how the changed stage should
        // look. Pictures of different sizes are unequal as well.
        StagePainter other(TestFont());
        EXPECT_TRUE(std::ranges::equal(seen, drawn(other), AreAlike)) << name;
    }
}

// Marks have their corners in the world, where the floor has no height.
TEST_F(StagePainterTest, MarksOnTheFloorMoveInAPictureThatIsKept) {
    camera.Object().transform.SetPosition({0, 20, 0});
    // A quarter turn about x points the view from z straight down to the floor.
    camera.Object().transform.SetRotation(
        glm::angleAxis(glm::half_pi<float>(), glm::vec3(1, 0, 0)));
    // An empty view is plain red, so any other colour is the shadow.
    camera.background = kRed;
    auto& shadow = engine.Create("shadow").Add<FloorShadow>();
    shadow.strength = 1;
    // Twenty equal pictures give the painter time to keep them before the shadow moves.
    for (int i = 0; i < 20; ++i) EXPECT_NE(Shown(50, 50), "red");
    shadow.Object().transform.SetPosition({3, 0, 0});
    // The old mark has to vanish from the middle and appear three units to the right, at pixel 80.
    EXPECT_EQ(Shown(50, 50), "red");
    EXPECT_NE(Shown(80, 50), "red");
}

}  // namespace
}  // namespace grindle
