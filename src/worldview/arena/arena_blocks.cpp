#include "worldview/arena/arena_blocks.h"

#include "engine/render/mesh/mesh_builder.h"
#include "worldview/arena/arena_look.h"
#include "worldview/arena/arena_plan.h"

namespace grindle {
namespace {

// A pit is painted from the top down: what is hidden is left out. It lies above what heroes grow,
// as nobody may take a hole for a thicket.
void BuildPit(const ArenaPlan::Circle& pit, const ArenaLook& look, MeshBuilder& mesh) {
    const glm::vec2 at = pit.centre;
    mesh.Paint(look.pit.Shaded(0.7f)).Disc({at.x, 0.036f, at.y}, pit.radius * 0.8f);
    mesh.Paint(look.pit).Disc({at.x, 0.032f, at.y}, pit.radius);
    mesh.Paint(look.wall).Disc({at.x, 0.012f, at.y}, pit.radius + 0.18f);
}

}  // namespace

void BuildBlocks(const ArenaPlan& plan, const ArenaLook& look, MeshBuilder& mesh) {
    using Kind = ArenaPlan::Body::Kind;
    for (const ArenaPlan::Body& body : plan.bodies) {
        const bool isObstacle = body.kind == Kind::Obstacle;
        mesh.Paint(isObstacle ? look.obstacle : look.wall);
        mesh.Wall(body.outline, body.kind == Kind::Fence ? kOutside : 0, body.height,
                  isObstacle ? 0.08f : 0.12f);
    }
    for (const ArenaPlan::Circle& pit : plan.pits) BuildPit(pit, look, mesh);
}

}  // namespace grindle
