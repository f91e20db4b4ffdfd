/*
 * Checks the light a probe gives by direction, the grid of points that fills a probe box, and the
 * baking of light into vertex colours. The mesh tests share a disc painted in one colour and look
 * at its first vertex. A bake multiplies the colours the mesh was made with, and linking the mesh
 * brings those back.
 */
#include "scenekit/lighting/vertex_lighting.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/render/mesh/mesh_builder.h"

namespace grindle {
namespace {

LightProbe Even(float light) {
    LightProbe probe;
    for (auto& channel : probe.channels) channel[0] = light;
    return probe;
}

TEST(LightProbe, LightsEvenlyOrFromOneSide) {
    EXPECT_NEAR(Even(1).Light({0, 1, 0}).g, 0.7354f, 1e-3f);
    LightProbe fromAbove = Even(0.5f);
    for (auto& channel : fromAbove.channels) channel[1] = 0.4f;
    EXPECT_GT(fromAbove.Light({0, 1, 0}).r, fromAbove.Light({0, -1, 0}).r);
}

TEST(AutoLightProbe, FillsItsBoxEvenly) {
    Engine engine;
    SceneObject& object = engine.Create("probes");
    auto& probes = object.Add<AutoLightProbe>();
    const auto points = probes.Grid();
    ASSERT_EQ(points.size(), 36u);
    EXPECT_EQ(points.front(), glm::vec3(-5, 1, -5));
    EXPECT_EQ(points.back(), glm::vec3(5, 1, 5));
    // Zero and negative values still have to end in a finite grid.
    probes.Frequency = {-1, 0, 5};
    EXPECT_GT(probes.Grid().size(), 200u);
}

class VertexColours : public testing::Test {
  protected:
    VertexColours() {
        MeshBuilder builder;
        builder.Paint(Colour(1, 0.5f, 0));
        builder.Disc({0, 0, 0}, 1);
        drawable->mesh = builder.Build();
    }
    Colour32 First() const { return drawable->mesh->Vertices().front().colour; }

    Engine engine;
    SceneObject& object = engine.Create("floor");
    MeshRenderer* drawable = &object.Add<MeshRenderer>();
};

TEST_F(VertexColours, EachBakeBeginsWithTheMeshAsItWasMade) {
    auto& baker = object.Add<LightProbesToVertColour>();
    baker.blendMode = LightProbesToVertColour::BlendMode::multiply;
    const auto sample = [](glm::vec3) { return Even(1); };
    baker.Bake(sample);
    const Colour32 once = First();
    // Red is 1 times the light of 0.7354, which is 188 of 255; green starts at 0.5 and gives 94.
    EXPECT_NEAR(once.r, 188, 1);
    EXPECT_NEAR(once.g, 94, 1);
    baker.Bake(sample);
    // Baking on top of the last result would give a red of about 138.
    EXPECT_EQ(First(), once);
    baker.LinkMesh();
    EXPECT_EQ(First().r, 255);
}

TEST_F(VertexColours, StoredLightThatDoesNotFitIsLeftOut) {
    const Colour32 before = First();
    // The object is off while the component is added, so that the stored colours are in place when
    // it starts. One colour does not match the disc's many vertices, so its black must not show.
    object.SetActive(false);
    object.Add<VertexLighting>().colorHolder = {Colour(0, 0, 0)};
    object.SetActive(true);
    EXPECT_EQ(First(), before);
}

}  // namespace
}  // namespace grindle
