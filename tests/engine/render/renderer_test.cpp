/*
 * Draws small scenes in an offscreen window and reads single pixels back. Flat shapes are gathered
 * in a SpriteBatch and meshes in a DrawList, which has to be started with a view and its light
 * before anything is added. Each picture then takes the same path through Begin, Draw and Read,
 * and ColourAt puts a name to one pixel. The fixture's scale of ten pixels to a unit lets the
 * expected places be worked out by hand.
 */
#include "engine/render/renderer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <glm/ext/matrix_transform.hpp>

#include "engine/render/mesh/mesh_builder.h"
#include "engine/support/pixels.h"
#include "engine/support/test_font.h"
#include "engine/window/window.h"

namespace grindle {
namespace {

constexpr Colour kRed{1, 0, 0};
constexpr Colour kGreen{0, 1, 0};
constexpr Colour kBlue{0, 0, 1};

// Draws in memory, on any machine.
class RendererTest : public testing::Test {
  protected:
    // Members are built in this order and destroyed in reverse, so the window is there before the
    // renderer and outlives it, as the atlas does for the two lists that are built from it.
    Window window{{.size = {100, 100}, .offscreen = true}};
    Renderer renderer;
    SpriteAtlas atlas{TestFont()};
    SpriteBatch flat{atlas};
    DrawList world{atlas};
    // The view looks along z; a unit is ten pixels, and the origin is in the middle.
    View view{glm::translate(glm::mat4(1), glm::vec3(0, 0, -20)), {.height = 10}, {100, 100}};
    Lighting white{{0, 0, -1}, {0.5f, 0.5f, 0.5f}, {0.5f, 0.5f, 0.5f}, {0.5f, 0.5f, 0.5f}};
};

TEST_F(RendererTest, FlatThingsLieOverEachOtherInTheirClipRectangles) {
    Image halves(1, 2, kGreen);
    // Heights on the screen count upwards, so this first row appears at the larger y: red at 38,
    // green at 22.
    halves.At(0, 0) = kRed;  // above
    const Texture picture(std::move(halves));

    flat.Box({{10, 10}, {90, 90}}, 20, {.colour = kRed, .border = kBlue, .borderWidth = 5});
    flat.PushClip({{0, 0}, {50, 100}});
    // The disc covers x from 40 to 60, but the clip rectangle ends at 50: pixel 45 is green and 55
    // keeps the red of the box.
    flat.Disc({50, 50}, 10, {.colour = kGreen});
    flat.PopClip();
    flat.Picture(picture, {{60, 20}, {70, 40}});
    renderer.Begin(glm::ivec2(100, 100), {0, 0, 0, 1});
    renderer.Draw(flat);
    const Image image = renderer.Read();
    // The corner's circle has its centre at (30, 30) and a radius of 20, while this pixel is about
    // 26 away from it.
    EXPECT_EQ(ColourAt(image, 11, 11), "dark");  // cut off by the round corner
    EXPECT_EQ(ColourAt(image, 12, 50), "blue");
    EXPECT_EQ(ColourAt(image, 20, 50), "red");
    EXPECT_EQ(ColourAt(image, 45, 50), "green");
    EXPECT_EQ(ColourAt(image, 55, 50), "red");
    EXPECT_EQ(ColourAt(image, 65, 22), "green");
    EXPECT_EQ(ColourAt(image, 65, 38), "red");
}

TEST_F(RendererTest, MeshesHideWhatIsBehindThemAndFollowTheirBones) {
    MeshBuilder builder;
    builder.Box({0, 0, 0}, {2, 2, 2});
    const auto box = builder.Build();
    // Build leaves the builder ready for another mesh, so the pair does not contain the first box.
    // Bones are numbered as they are first named: "a" takes matrix 0 and "b" matrix 1.
    builder.Bone("a").Box({-1, 0, 0}, {1, 1, 1});
    builder.Bone("b").Box({1, 0, 0}, {1, 1, 1});
    const auto pair = builder.Build();
    const auto at = [](float x, float y, float z) {
        return glm::translate(glm::mat4(1), glm::vec3(x, y, z));
    };

    world.Start(view, white, 0);
    world.Add(*box, {.colour = kRed}, at(0, 0, 0));
    // Added later but farther away. Both boxes cover pixel 55, where depth lets red win; only this
    // one reaches 65.
    world.Add(*box, {.colour = kGreen}, at(1, 0, 5));
    // Box "a" goes to (-1, 3), which is pixel (40, 80), and "b" to (1, -3), which is pixel (60,
    // 20).
    const glm::mat4 bones[] = {at(0, 3, 0), at(0, -3, 0)};
    world.Add(*pair, {.shader = Shader::Character, .colour = kBlue}, bones);
    // The same mesh with the two matrices exchanged brings "b" to pixel (60, 80), so one list can
    // hold several poses of a mesh.
    const glm::mat4 flashing[] = {at(0, -3, 0), at(0, 3, 0)};
    world.Add(*pair, {.shader = Shader::Character, .flashColour = kRed}, flashing);
    renderer.Begin(glm::ivec2(100, 100), {0, 0, 0, 1});
    renderer.Draw(world);
    const Image image = renderer.Read();
    EXPECT_EQ(ColourAt(image, 55, 50), "red");
    EXPECT_EQ(ColourAt(image, 65, 50), "green");
    EXPECT_EQ(ColourAt(image, 40, 80), "blue");
    EXPECT_EQ(ColourAt(image, 60, 20), "blue");
    EXPECT_EQ(ColourAt(image, 60, 80), "red");
    EXPECT_EQ(ColourAt(image, 20, 50), "dark");
}

// Whoever stands behind a wall is seen as a flat shape there, but not behind somebody else, nor
// behind what he holds himself.
TEST_F(RendererTest, AFigureShowsItsShapeWhereAWallHidesIt) {
    MeshBuilder builder;
    builder.Box({0, 0, 0}, {2, 2, 2});
    const auto wall = builder.Build();
    builder.Bone("body").Box({0, 0, 0}, {6, 2, 1});
    const auto body = builder.Build();
    builder.Bone("weapon").Box({0, 0, 0}, {1, 1, 1});
    const auto weapon = builder.Build();
    const auto at = [](float x, float z) {
        return glm::translate(glm::mat4(1), glm::vec3(x, 0, z));
    };
    const glm::mat4 hidden[] = {at(0, 5)};
    // The weapon covers pixels 65 to 75, in front of the body but beside the wall, which ends at
    // 60. Being hidden by it must not bring out the shape.
    const glm::mat4 held[] = {at(2, 3)};
    for (const Shader shader : {Shader::Character, Shader::Hologram}) {
        world.Start(view, white, 0);
        world.Add(*wall, {.colour = kRed}, at(0, 0));
        world.Add(*body, {.shader = shader, .colour = kBlue, .shape = kGreen}, hidden);
        world.Add(*weapon, {.shader = Shader::Character, .colour = kRed}, held);
        renderer.Begin(glm::ivec2(100, 100), {0, 0, 0, 1});
        renderer.Draw(world);
        const Image image = renderer.Read();
        EXPECT_EQ(ColourAt(image, 50, 50), "green");
        EXPECT_EQ(ColourAt(image, 70, 50), "red");
        // Here the body stands in the open and must show its own surface. Only green is ruled out,
        // as the check serves both shaders.
        EXPECT_NE(ColourAt(image, 30, 50), "green");
    }
}

TEST_F(RendererTest, SurfacesTakeOnTheColoursOfTheScene) {
    MeshBuilder builder;
    builder.Box({0, 0, 0}, {9, 9, 9});
    const auto box = builder.Build();
    const auto shown = [&](float brightness) {
        world.Start(view, white, 0);
        world.Add(*box, {.colour = {brightness, brightness, brightness}}, glm::mat4(1));
        renderer.Begin(glm::ivec2(100, 100), {0, 0, 0, 1});
        renderer.Draw(world);
        return ColourAt(renderer.Read(), 50, 50);
    };
    EXPECT_EQ(shown(0.9f), "mixed");
    // The lambda holds the lighting by reference and starts the list anew each time, so the grade
    // reaches the next picture. Full brightness takes on the last of the three colours.
    white.grade = {kRed, ColourGrade::kNone, kGreen};
    EXPECT_EQ(shown(0.5f), "mixed");
    EXPECT_EQ(shown(1), "green");
}

TEST_F(RendererTest, ATextureThatACameraDrewStandsOnItsFeet) {
    const Texture target(50, 50);
    flat.Box({{0, 0}, {50, 25}}, 0, {.colour = kGreen});
    flat.Box({{0, 25}, {50, 50}}, 0, {.colour = kRed});
    renderer.BeginTexture(target, {0, 0, 0, 0});
    renderer.Draw(flat);
    renderer.EndTexture();
    // Read after EndTexture still gives the texture's picture. Its upper half, from 25 to 50, is
    // red.
    EXPECT_EQ(ColourAt(renderer.Read(), 25, 40), "red");

    // Without this the two boxes would be drawn once more with the picture. Shown at twice its
    // size, the texture must keep green below and red above.
    flat.Clear();
    flat.Picture(target, {{0, 0}, {100, 100}});
    renderer.Begin(glm::ivec2(100, 100), {0, 0, 0, 1});
    renderer.Draw(flat);
    EXPECT_EQ(ColourAt(renderer.Read(), 50, 20), "green");
    EXPECT_EQ(ColourAt(renderer.Read(), 50, 80), "red");
}

TEST_F(RendererTest, CopiesOnTheGpuFollowTheirOriginals) {
    Texture picture{Image(1, 1, kRed)};
    const auto shown = [&](const Texture& texture) {
        flat.Clear();
        flat.Picture(texture, {{0, 0}, {100, 100}});
        renderer.Begin(glm::ivec2(100, 100), {0, 0, 0, 1});
        renderer.Draw(flat);
        return ColourAt(renderer.Read(), 50, 50);
    };
    EXPECT_EQ(shown(picture), "red");
    // The object stays the same and only its pixels change, so the renderer has to notice that its
    // copy is out of date.
    picture.SetPixels(Image(1, 1, kBlue));
    EXPECT_EQ(shown(picture), "blue");
    // Another texture in the same place is not taken for the old one.
    std::destroy_at(&picture);
    // The address is the same as before, so a copy found by address alone would still be blue.
    // Building a new object here also gives the destructor at the end of the scope something valid
    // to destroy.
    std::construct_at(&picture, Image(1, 1, kGreen));
    EXPECT_EQ(shown(picture), "green");
}

// Without a display, too, a picture has smooth edges where they were asked for.
TEST(SmoothRenderer, PutsTheSamplesOfAPixelTogether) {
    // The fixture's window asks for no samples, so this test opens its own.
    const Window window({.size = {64, 64}, .offscreen = true, .samples = 4});
    Renderer renderer;
    SpriteAtlas atlas{TestFont()};
    DrawList world{atlas};
    MeshBuilder builder;
    builder.Box({0, 0, 0}, {4, 4, 4});
    const auto box = builder.Build();
    // One picture is as large as the window and one is smaller, as both have to be smoothed.
    for (const int size : {64, 40}) {
        const glm::mat4 eye = glm::translate(glm::mat4(1), glm::vec3(0, 0, -20));
        world.Start(View(eye, {.height = 10}, {size, size}), {}, 0);
        // Turned a little, so that its edges run across pixels instead of along them.
        world.Add(*box, {.shader = Shader::Sky}, glm::rotate(glm::mat4(1), 0.3f, {0, 0, 1}));
        renderer.Begin({size, size}, {0, 0, 0, 1});
        renderer.Draw(world);
        const Image image = renderer.Read();
        EXPECT_EQ(image.width, size);
        EXPECT_GT(image.At(size / 2, size / 2).r, 250);
        // Without smoothing a pixel would be either full or black and the count would be zero. At
        // size 64 the box has edges of about 26 pixels, some 100 around it, of which more than 32
        // must be in between.
        EXPECT_GT(
            std::ranges::count_if(image.pixels, [](Colour32 c) { return c.r > 30 && c.r < 225; }),
            size / 2);
    }
}

}  // namespace
}  // namespace grindle
