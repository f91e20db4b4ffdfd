// Which node is made for which template.
#include "foundation/core/errors.h"
#include "simulation/level/nodes/shape_nodes.h"
#include "simulation/level/nodes/world_nodes.h"

namespace grindle {
namespace {

struct Kind {
    const RecordType* type;
    std::unique_ptr<LevelNode> (*make)(const LvlNodeTemplate& node);
};
template <class Node, class Template>
constexpr Kind KindOf{
    &Template::kType, [](const LvlNodeTemplate& node) {
        return std::unique_ptr<LevelNode>(new Node(static_cast<const Template&>(node)));
    }};

constexpr Kind kKinds[] = {
    KindOf<LvlBasicNode, LvlBasicNodeTemplate>,
    KindOf<LvlShapeCircleNode, LvlShapeCircleTemplate>,
    KindOf<LvlShapeLineNode, LvlShapeLineTemplate>,
};

}  // namespace

std::unique_ptr<LevelNode> CreateLevelNode(const LvlNodeTemplate& node) {
    for (const Kind& kind : kKinds) {
        if (kind.type == &node.Type()) return kind.make(node);
    }
    throw ArgumentError("Unknown node type " + node.Type().FullName());
}

}  // namespace grindle
