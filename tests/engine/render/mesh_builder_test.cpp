#include "engine/render/mesh/mesh_builder.h"

#include <gtest/gtest.h>

#include <functional>
#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <map>

#include "engine/render/mesh/triangulate.h"

namespace grindle {
namespace {

// Six times the volume between the surface and the origin: right only when every triangle looks
// outwards and none is missing or doubled. Space is left-handed, hence the sign.
float Volume(const Mesh& mesh) {
    float volume = 0;
    const auto& index = mesh.Indices();
    for (size_t i = 0; i < index.size(); i += 3) {
        const auto at = [&](size_t k) { return mesh.Vertices()[index[i + k]].position; };
        volume -= glm::dot(at(0), glm::cross(at(1), at(2)));
    }
    return volume / 6;
}

TEST(MeshBuilder, ShapesAreClosedAndLookOutwards) {
    const glm::vec2 corner[] = {{0, 0}, {3, 0}, {3, 1}, {1, 1}, {1, 3}, {0, 3}};
    std::vector<glm::vec2> reversed(std::rbegin(corner), std::rend(corner));
    const struct {
        const char* name;
        std::function<void(MeshBuilder&)> build;
        float volume;
        float tolerance;
    } cases[] = {
        {"box",
         [](MeshBuilder& b) {
             b.Box({5, 1, 2}, {1, 2, 3});
         },
         6, 0.001f},
        {"bevelled box",
         [](MeshBuilder& b) {
             b.Box({5, 1, 2}, {1, 2, 3}, 0.05f);
         },
         6, 0.05f},
        {"ball",
         [](MeshBuilder& b) {
             b.Ball({3, 0, 0}, {1, 1, 1}, 32);
         },
         4.19f, 0.1f},
        {"cylinder",
         [](MeshBuilder& b) {
             b.Cylinder({0, 3, 0}, {2, 3, 0}, 1, 1, 0, 40);
         },
         6.28f, 0.05f},
        {"capsule",
         [](MeshBuilder& b) {
             b.Capsule({0, 0, 3}, {0, 0, 4}, 1, 1, 40);
         },
         7.33f, 0.1f},
    };
    for (const auto& test : cases) {
        MeshBuilder builder;
        test.build(builder);
        EXPECT_NEAR(Volume(*builder.Build()), test.volume, test.tolerance) << test.name;
        // A mirrored mesh still looks outwards.
        builder.At(glm::scale(glm::mat4(1), glm::vec3(-1, 1, 1)));
        test.build(builder);
        EXPECT_NEAR(Volume(*builder.Build()), test.volume, test.tolerance) << test.name;
    }
    // A wall has no bottom, which does not count when it stands on the origin's height.
    for (const std::span<const glm::vec2> outline :
         {std::span<const glm::vec2>(corner), {reversed}}) {
        MeshBuilder builder;
        builder.Wall(outline, 0, 2);
        EXPECT_NEAR(Volume(*builder.Build()), 10, 0.001f);
    }
}

TEST(Triangulate, OutlinesThatCannotBeCutEnd) {
    const glm::vec2 crossed[] = {{0, 0}, {1, 1}, {1, 0}, {0, 1}};
    EXPECT_LE(Triangulate(crossed).size(), 6u);
    EXPECT_TRUE(Triangulate({}).empty());
}

}  // namespace
}  // namespace grindle
