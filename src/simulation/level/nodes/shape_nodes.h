#pragma once

#include <memory>

#include "config/gameplay/level_nodes_shapes.h"
#include "simulation/level/nodes/level_node.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {

// A node that is only a place.
class LvlBasicNode : public NodeOf<LvlBasicNodeTemplate> {
  public:
    using NodeOf::NodeOf;
};

// An area, for others to test entities against. On a layer that blocks it is a wall, which scripts
// open by disabling the node.
class ShapeNode : public LevelNode {
  public:
    using LevelNode::LevelNode;
    // The node's shape; null until the node was enabled for the first time.
    Shape* GetShape() const { return shape_.get(); }

  protected:
    virtual std::unique_ptr<Shape> MakeShape() const = 0;
    virtual PhysicsLayer Layer() const = 0;
    void OnEnable() override;
    void OnDisable() override;

  private:
    std::unique_ptr<Shape> shape_;
};

class LvlShapeCircleNode : public NodeOf<LvlShapeCircleTemplate, ShapeNode> {
  public:
    using NodeOf::NodeOf;

  private:
    std::unique_ptr<Shape> MakeShape() const override;
    PhysicsLayer Layer() const override { return NodeTemplate.layer; }
};

class LvlShapeLineNode : public NodeOf<LvlShapeLineTemplate, ShapeNode> {
  public:
    using NodeOf::NodeOf;

  private:
    std::unique_ptr<Shape> MakeShape() const override;
    PhysicsLayer Layer() const override { return NodeTemplate.layer; }
};

}  // namespace grindle
