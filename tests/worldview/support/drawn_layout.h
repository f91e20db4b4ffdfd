#pragma once

#include <glm/vec2.hpp>
#include <vector>

#include "config/gameplay/layout.h"

namespace grindle {

// Adds a thick line to a layout, in hundredths of a unit; a closed one is a block.
inline void AddLine(WorldLayoutTemplate& layout, PhysicsLayer kind, bool closed,
                    const std::vector<glm::ivec2>& points) {
    auto& layer = layout.layers.emplace_back().Make();
    layer.layer = kind;
    auto& line = layer.lines.emplace_back().Make();
    line.closed = closed;
    line.radius2dp = 50;
    for (const glm::ivec2 point : points) {
        auto& edge = line.edges.emplace_back().Make();
        edge.x2dp = point.x;
        edge.y2dp = point.y;
    }
}

}  // namespace grindle
