#pragma once

#include <functional>
#include <optional>
#include <string>

#include "config/gameplay/level_nodes.h"
#include "engine/objects/component_class.h"
#include "engine/render/colour.h"

namespace grindle {

class Gizmos;
class LevelEditorNode;

enum class LabelIcon { Gray, Blue, Teal, Green, Yellow, Orange, Red, Purple };
Colour ColourOf(LabelIcon icon);

// How the editor shows one kind of nodes: the colour of its name, the links that it draws to other
// nodes, and a part that gives it a body.
class LevelEditorNodeStyle {
  public:
    using Draw = std::function<void(LevelEditorNode& node, Gizmos& gizmos)>;

    std::optional<grindle::LabelIcon> LabelIcon;
    Draw DrawGizmos;
    Draw DrawGizmosSelected;
    const ComponentClass* PropComponent = nullptr;

    void ApplyStyle(LevelEditorNode& node) const;
    // The name that a node has by itself: "OnInit" for LvlOnInitTemplate.
    static std::string GetDefaultNameFor(const RecordType& type);
};

struct LevelEditorNodeMapping {
    // The style of exactly that kind of nodes; kinds without one have one in common.
    static const LevelEditorNodeStyle& GetNodeStyle(const LvlNodeTemplate* node);
};

// What else a node would like to say of itself: what it spawns.
std::string DescribeSpawn(const LvlNodeTemplate& node);

}  // namespace grindle
