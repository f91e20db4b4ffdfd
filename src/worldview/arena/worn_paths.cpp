#include "worldview/arena/worn_paths.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "simulation/core/world.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/circle_shape.h"
#include "simulation/spatial/line_shape.h"
#include "worldview/arena/outline.h"
#include "worldview/arena/way_finder.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

WornPaths::WornPaths(const GameWorld& world) {
    const WorldLayout& layout = *world.Layout;
    std::vector<FVector> starts;
    for (const CircleShape* gate : layout.TeamSpawnPoints().All()) starts.push_back(gate->Position);
    std::vector<FVector> goals = starts;
    for (const auto* circles : {&layout.ControlZones, &layout.PowerUpSpawns}) {
        for (const CircleShape* circle : *circles) goals.push_back(circle->Position);
    }
    for (const auto& node : world.Nodes->AllNodes()) goals.push_back(node->Position);
    for (const FVector goal : goals) places_.push_back(WorldViewUtils::ToVector2(goal));
    if (layout.TugOfWarPath) {
        std::vector<glm::vec2>& rails = ways_.emplace_back();
        for (const FVector point : layout.TugOfWarPath->Points()) {
            rails.push_back(WorldViewUtils::ToVector2(point));
        }
    }
    if (!starts.empty()) FindWays(layout, starts, goals);
}

void WornPaths::FindWays(const WorldLayout& layout, const std::vector<FVector>& starts,
                         const std::vector<FVector>& goals) {
    const FixedNumber tile = std::max(layout.PathFindingTileSize, FixedNumber::One);
    const WayFinder finder(layout.PhysicalWorld(), starts, tile);
    for (const FVector start : starts) {
        for (const FVector goal : goals) {
            std::vector<glm::vec2>& way = ways_.emplace_back();
            for (const glm::vec3 point : finder.Find(WorldViewUtils::ToVector3XZ(start),
                                                     WorldViewUtils::ToVector3XZ(goal))) {
                way.push_back({point.x, point.z});
            }
        }
    }
}

float WornPaths::At(glm::vec2 point) const {
    constexpr float kWidth = 1.6f;
    float nearest = 100;
    for (const std::vector<glm::vec2>& way : ways_) {
        for (size_t i = 0; i + 1 < way.size(); ++i) {
            nearest = std::min(nearest, DistanceToLine(point, way[i], way[i + 1]));
        }
    }
    return std::exp(-nearest * nearest / (kWidth * kWidth));
}

bool WornPaths::IsPlace(glm::vec2 point) const {
    constexpr float kRoom = 3.6f;
    return std::ranges::any_of(
        places_, [&](glm::vec2 place) { return glm::distance(place, point) < kRoom; });
}

}  // namespace grindle
