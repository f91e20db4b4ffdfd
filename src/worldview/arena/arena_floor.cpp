#include "worldview/arena/arena_floor.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "engine/render/mesh/mesh_builder.h"
#include "worldview/arena/arena_look.h"
#include "worldview/arena/arena_sun.h"
#include "worldview/arena/worn_paths.h"

namespace grindle {
namespace {

constexpr float kTile = 4;
constexpr float kCell = kTile / 2;  // light changes evenly within one cell

// The higher of these layers hides those below, so no two may lie at the same height.
constexpr float kShadowHeight = 0.008f;
constexpr float kFootHeight = 0.005f;
constexpr float kJointHeight = 0.002f;

}  // namespace

ArenaFloor::ArenaFloor(const ArenaPlan& plan, const ArenaLook& look, const WornPaths& paths)
    : plan_(plan), look_(look), paths_(paths) {}

// The floor is painted from the top down: what is hidden is left out.
void ArenaFloor::Build(MeshBuilder& mesh) const {
    for (const ArenaPlan::Body& body : plan_.bodies) LayShadow(body, mesh);
    for (const ArenaPlan::Body& body : plan_.bodies) LayFoot(body, mesh);
    LayJoints(mesh);
    Lay(
        plan_.floor, 0, kCell, [](glm::vec2) { return Colour(); }, mesh);
}

// A piece is cut into cells, each on one tile, so that it has the colours of the floor below.
void ArenaFloor::Lay(const Outline& piece, float height, float cell, const Shade& shade,
                     MeshBuilder& mesh) const {
    const Outline seen = Intersection(plan_.floor, piece);
    const Rect bounds = BoundsOf(seen);
    const glm::ivec2 first(glm::floor(bounds.min / cell));
    const glm::ivec2 last(glm::ceil(bounds.max / cell));
    for (int x = first.x; x < last.x; ++x) {
        for (int y = first.y; y < last.y; ++y) {
            const Rect area = Rect::At(glm::vec2(x, y) * cell, glm::vec2(cell));
            const glm::ivec2 tile(glm::floor(area.Centre() / kTile));
            const Colour colour = (tile.x + tile.y) % 2 != 0 ? look_.otherFloor : look_.floor;
            mesh.Flat(Intersection(OutlineOf(area), seen), height,
                      [&](glm::vec2 point) { return colour * LightAt(point) * shade(point); });
        }
    }
}

// Shadows are right for bodies without hollow corners; others throw a little too much.
void ArenaFloor::LayShadow(const ArenaPlan::Body& body, MeshBuilder& mesh) const {
    const glm::vec2 away = ShadowOf(body.height);
    Outline points = body.outline;
    for (const glm::vec2 point : body.outline) points.push_back(point + away);
    Lay(
        HullOf(points), kShadowHeight, kCell, [&](glm::vec2) { return look_.shadow; }, mesh);
}

void ArenaFloor::LayFoot(const ArenaPlan::Body& body, MeshBuilder& mesh) const {
    constexpr float kDark = 0.66f;
    const auto shade = [&](glm::vec2 point) {
        const float away = std::min(DistanceToEdge(point, body.outline) / kFoot, 1.0f);
        return Colour().Shaded(kDark + (1 - kDark) * away);
    };
    for (size_t i = 0; i < body.foot.size(); ++i) {
        const size_t next = (i + 1) % body.foot.size();
        Lay({body.outline[next], body.outline[i], body.foot[i], body.foot[next]}, kFootHeight,
            kTile, shade, mesh);
    }
}

void ArenaFloor::LayJoints(MeshBuilder& mesh) const {
    constexpr float kWidth = 0.07f;
    const auto shade = [](glm::vec2) { return Colour().Shaded(0.86f); };
    for (int axis = 0; axis < 2; ++axis) {
        const float half = plan_.half[axis];
        for (float at = -std::floor(half / kTile) * kTile; at < half; at += kTile) {
            Rect joint{-plan_.half, plan_.half};
            joint.min[axis] = at;
            joint.max[axis] = at + kWidth;
            Lay(OutlineOf(joint), kJointHeight, kTile, shade, mesh);
        }
    }
}

Colour ArenaFloor::LightAt(glm::vec2 point) const {
    constexpr Colour kNear{1.03f, 1.0f, 0.94f};
    constexpr Colour kFar{0.93f, 0.97f, 1.05f};
    const float worn = paths_.At(point);
    const float far = 0.5f + 0.5f * point.y / plan_.half.y;
    return Lerp(kNear, kFar, std::clamp(far - 0.4f * worn, 0.0f, 1.0f))
        .Shaded(0.92f + 0.11f * worn);
}

}  // namespace grindle
