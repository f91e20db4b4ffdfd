#include "worldview/arena/way_finder.h"

#include <algorithm>
#include <cmath>

#include "simulation/spatial/tile_costs.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

struct Controls : TileCosts {
    int GetPassingCost(const PathNode& a, const PathNode& b) const {
        return a.x != b.x && a.y != b.y ? 141 : 100;
    }
};

}  // namespace

WayFinder::WayFinder(const PhysicsWorld& world, const std::vector<FVector>& places,
                     FixedNumber tileSize)
    : tileSize_(tileSize.FloatValue()), grid_(GenerateTiles(world, places, tileSize)) {}

const Tile* WayFinder::TileAt(glm::vec3 place) const {
    const glm::vec3 from = place - WorldViewUtils::ToVector3XZ(grid_.offset);
    const auto x = static_cast<int>(std::lround(from.x / tileSize_));
    const auto y = static_cast<int>(std::lround(from.z / tileSize_));
    if (x < 0 || y < 0 || x >= grid_.width || y >= grid_.height) return nullptr;
    return &grid_.tiles[static_cast<size_t>(x + y * grid_.width)];
}

std::vector<glm::vec3> WayFinder::Find(glm::vec3 from, glm::vec3 to) const {
    const Tile* start = TileAt(from);
    const Tile* goal = TileAt(to);
    std::vector<glm::vec3> way;
    if (!start || !goal || start == goal) return way;
    QZPathFinder search(grid_.width, grid_.height);
    const PathNode* node =
        search.FindPath(start->tileX, start->tileY, goal->tileX, goal->tileY, 0, Controls{{grid_}});
    for (; node; node = node->origin) {
        const Tile& tile = grid_.tiles[static_cast<size_t>(node->x + node->y * grid_.width)];
        way.push_back(WorldViewUtils::ToVector3XZ(tile.WorldPosition));
    }
    std::ranges::reverse(way);
    return way;
}

}  // namespace grindle
