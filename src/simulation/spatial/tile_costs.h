#pragma once

#include "simulation/spatial/path_finder.h"
#include "simulation/spatial/path_tiles.h"

namespace grindle {

// What a path search asks about the tiles of a grid. Whoever searches adds what a step costs.
struct TileCosts {
    const TileGrid& grid;

    int GoalRange() const { return 0; }
    int GetTileCost(const PathNode& node) const {
        const Tile& tile = grid.tiles[static_cast<size_t>(node.x + node.y * grid.width)];
        return tile.Blockers > 0 ? QZPathFinder::NOT_PASSABLE_COST : tile.Cost;
    }
    bool AcceptEnRouteTile(const PathNode&) const { return false; }
};

}  // namespace grindle
