/*
 * Builds the ground as one mesh and one mesh for each kind of prop, then creates the objects that
 * show them. BuildArena makes the prop meshes once; props of a kind share theirs, and all props
 * share one material. The tile loop has its own numbers, 8 by 4 and 5 by 4 units, which have to
 * match twice kHalfWidth and twice kHalfDepth.
 */
#include "engine/sample/arena.h"

#include <memory>
#include <vector>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/mesh/mesh_builder.h"
#include "engine/render/palette.h"
#include "engine/render/stage/mesh_drawable.h"
#include "engine/render/stage/world_sprites.h"

namespace grindle {
namespace {

constexpr float kHalfWidth = 16;
constexpr float kHalfDepth = 10;

std::shared_ptr<const Mesh> BuildGround() {
    MeshBuilder b;
    // The layers end at different heights, the base at -0.2, the edge at -0.05 and the tiles at 0,
    // so their tops do not coincide.
    b.Paint(Colour::Hex(0x8E7F96))
        .Box({0, -0.8f, 0}, {2 * kHalfWidth + 3, 1.2f, 2 * kHalfDepth + 3}, 0.2f);
    b.Paint(palette::kFloorEdge).Box({0, -0.15f, 0}, {2 * kHalfWidth, 0.2f, 2 * kHalfDepth});
    for (int x = 0; x < 8; ++x) {
        for (int z = 0; z < 5; ++z) {
            b.Paint(palette::kFloor.Shaded((x + z) % 2 ? 1.0f : 0.95f));
            // Tiles stand 4 apart but are 3.9 wide, so the edge colour shows in the gaps. Centres
            // run from -14 to 14 and from -8 to 8.
            b.Box({x * 4 - 14.0f, -0.1f, z * 4 - 8.0f}, {3.9f, 0.2f, 3.9f}, 0.04f);
        }
    }
    // An L in distances from the outer corner inwards, 1 thick, with arms 5 and 4 long.
    const glm::vec2 corner[] = {{0, 0}, {5, 0}, {5, 1}, {1, 1}, {1, 4}, {0, 4}};
    for (const int x : {-1, 1}) {
        for (const int z : {-1, 1}) {
            std::vector<glm::vec2> outline;
            for (const glm::vec2 p : corner) {
                // The signs mirror the L into each corner: for x 1 and z -1, {5, 1} becomes {11.6,
                // -9.6}.
                outline.push_back({x * (kHalfWidth + 0.6f - p.x), z * (kHalfDepth + 0.6f - p.y)});
            }
            b.Paint(palette::kStone).Wall(outline, -0.2f, 1.1f, 0.12f);
        }
    }
    return b.Build();
}

struct Kind {
    std::shared_ptr<const Mesh> mesh;
    float shadow;  // radius
};

// In the order of PropKind.
std::vector<Kind> BuildKinds() {
    MeshBuilder b;
    std::vector<Kind> kinds;

    b.Paint(palette::kWood).Box({0, 0.45f, 0}, {0.8f, 0.8f, 0.8f}, 0.05f);
    b.Paint(palette::kWood.Shaded(0.72f)).Box({0, 0.45f, 0}, {0.9f, 0.16f, 0.9f}, 0.03f);
    kinds.push_back({b.Build(), 0.75f});

    b.Paint(palette::kSteel).Cylinder({0, 0, 0}, {0, 0.95f, 0}, 0.36f, 0.36f, 0.05f, 10);
    // Slightly wider than the barrel's 0.36, so that the band stands out.
    b.Paint(palette::kGold).Cylinder({0, 0.38f, 0}, {0, 0.58f, 0}, 0.385f, 0.385f, 0, 10);
    kinds.push_back({b.Build(), 0.6f});

    const Colour leaf = palette::kLeaf;
    b.Paint(palette::kWood.Shaded(0.7f)).Cylinder({0, 0, 0}, {0, 0.6f, 0}, 0.14f, 0.11f, 0, 7);
    b.Paint(leaf).Cylinder({0, 0.45f, 0}, {0, 1.25f, 0}, 0.62f, 0.25f, 0.08f, 9);
    b.Paint(leaf.Shaded(1.12f)).Cylinder({0, 1.05f, 0}, {0, 1.85f, 0}, 0.45f, 0.05f, 0, 9);
    kinds.push_back({b.Build(), 0.75f});

    b.Paint(palette::kStone).Ball({0, 0.2f, 0}, {0.55f, 0.42f, 0.45f}, 8);
    b.Paint(palette::kStone.Shaded(1.15f)).Ball({0.4f, 0.1f, -0.2f}, {0.28f, 0.24f, 0.26f}, 7);
    kinds.push_back({b.Build(), 0.8f});

    b.Paint(palette::kSteel.Shaded(0.8f)).Cylinder({0, 0, 0}, {0, 0.5f, 0}, 0.3f, 0.1f, 0.04f, 8);
    b.Paint(palette::kSteel).Cylinder({0, 0.45f, 0}, {0, 0.8f, 0}, 0.2f, 0.5f, 0.04f, 10);
    // Just above the bowl's rim at 0.8, so that the two surfaces do not coincide.
    b.Paint(palette::kHurt).Disc({0, 0.81f, 0}, 0.4f, 10);
    kinds.push_back({b.Build(), 0.6f});
    return kinds;
}

}  // namespace

void BuildArena(Engine& engine, std::span<const PropPlace> props) {
    engine.Create("ground").Add<MeshRenderer>().mesh = BuildGround();
    const std::vector<Kind> kinds = BuildKinds();
    const auto material = std::make_shared<Material>();
    for (const PropPlace& prop : props) {
        // The enum value is the index, so a new kind needs its mesh at the same position.
        const Kind& kind = kinds[static_cast<int>(prop.kind)];
        SceneObject& object = engine.Create("prop");
        object.transform.SetPose({prop.place.x, 0, prop.place.y}, FromEuler({0, prop.turn, 0}));
        auto& renderer = object.Add<MeshRenderer>();
        renderer.mesh = kind.mesh;
        renderer.SetMaterial(material);
        auto& shadow = object.Add<FloorShadow>();
        shadow.radius = kind.shadow;
        shadow.strength = 0.35f;
    }
}

}  // namespace grindle
