/*
 * Turns area templates into shapes of the physical world, which holds an area only while its node
 * is enabled: OnEnable() has the subclass build the shape through MakeShape() at first need and
 * adds it, and OnDisable() takes it out again.
 */
#include "simulation/level/nodes/shape_nodes.h"

#include "config/gameplay/layout.h"
#include "simulation/core/world.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/physics_layers.h"

namespace grindle {

void ShapeNode::OnEnable() {
    // Built once and then kept, so enabling the node again puts the same object back and a pointer
    // from GetShape() stays good while the node lives.
    if (!shape_) {
        shape_ = MakeShape();
        shape_->layerMask = BitMaskUtils::GetMask(Layer());
        shape_->uid = Uid();
    }
    World->Layout->PhysicalWorld().AddShape(*shape_);
}

void ShapeNode::OnDisable() {
    if (shape_) World->Layout->PhysicalWorld().RemoveShape(*shape_);
}

std::unique_ptr<Shape> LvlShapeCircleNode::MakeShape() const {
    return std::make_unique<CircleShape>(
        FVector::FromTwoDecimal(NodeTemplate.x2dp, NodeTemplate.y2dp),
        FixedNumber::FromTwoDecimal(NodeTemplate.radius2dp));
}

// The points of a line lie in the arena, wherever its node is.
std::unique_ptr<Shape> LvlShapeLineNode::MakeShape() const {
    std::vector<FVector> points;
    for (const auto& point : NodeTemplate.points) {
        points.push_back(FVector::FromTwoDecimal(point->x2dp, point->y2dp));
    }
    return std::make_unique<LineShape>(FixedNumber::FromTwoDecimal(NodeTemplate.radius2dp),
                                       std::move(points), NodeTemplate.closed);
}

}  // namespace grindle
