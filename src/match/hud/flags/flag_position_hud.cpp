/*
 * Slides an indicator between two fixed points to tell how near the flag is to the user's home.
 * The flag node is looked up once after injection, and each late update reads from it who or what
 * stands for the flag. Just the x axis of the arena counts: WayHome turns the flag's x into a part
 * from 0 to 1, measured between the near edges that HomeOf finds.
 */
#include "match/hud/flags/flag_position_hud.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/shape_nodes.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/spatial/line_shape.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

// The near edge of a place, from the middle of the arena.
float HomeOf(const ShapeNode& area) {
    const Shape* shape = area.GetShape();
    if (!shape) return area.LevelNode::Position.X().FloatValue();
    const float x = shape->BasePosition().X().FloatValue();
    const auto* line = dynamic_cast<const LineShape*>(shape);
    const float radius = line ? line->Radius().FloatValue() : 0;
    // The radius is taken off towards x = 0: a line at x 30 with radius 4 gives 26, one at -30
    // gives -26. Other shapes count with radius 0.
    return x > 0 ? x - radius : x + radius;
}

}  // namespace

void FlagPositionHud::OnInjected() {
    flagNode_ = world_->Nodes->FindNodeType<LvlPickupFlagSpawnNode>();
}

// How far the flag has come from the others' home, 0, to the user's own, 1.
float FlagPositionHud::WayHome(const Entity& flag) const {
    const auto& homes = flagNode_->TeamFlagDropAreaNodes();
    if (homes.size() < 2) return 0.5f;
    // Team 1 owns the first drop area; any other team number takes the second.
    const size_t own = hooks_->UserTeam() == 1 ? 0 : 1;
    const float to = HomeOf(*homes[own]);
    const float from = HomeOf(*homes[1 - own]);
    if (to == from) return 0.5f;
    // With from at -26 and to at 26, a flag at 13 gives 39 / 52 = 0.75. The clamp holds a flag
    // behind either edge at 0 or 1, and equal homes have returned above, so the divisor is not 0.
    const float way = (flag.Position().X().FloatValue() - from) / (to - from);
    return std::clamp(way, 0.0f, 1.0f);
}

void FlagPositionHud::OnLateUpdate() {
    if (!flagNode_ || !visibleRoot || !positionIndicator || !positionTop || !positionBot) return;
    visibleRoot->SetActive(hooks_->UserEntity() != nullptr);
    const Entity* carrier = flagNode_->CarryingEntity();
    // While the flag is carried, its carrier stands in for it, and so gives both the position and
    // the team colour.
    const Entity* flag = carrier ? carrier : flagNode_->FlagEntity();
    positionIndicator->Object().SetActive(flag != nullptr);
    if (!flag) return;
    if (currentlyHoldingColor) currentlyHoldingColor->Team = flag->Team();
    positionIndicator->Object().transform.SetPosition(
        glm::mix(positionBot->Object().transform.Position(),
                 positionTop->Object().transform.Position(), WayHome(*flag)));
}

}  // namespace grindle
