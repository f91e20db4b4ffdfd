/*
 * Lays a grid of tiles over the arena and searches it for ways between two points.
 * OnComponentsInstalled builds the grid from the collision world, spawn points and control zones,
 * so the layout must have them by then. FindPath adds the tiles it visited to a count that
 * ShouldWaitToSearch reads and Tick clears.
 */
#include "simulation/level/pathfinding/world_path_finder.h"

#include <algorithm>

#include "simulation/core/world.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/tile_costs.h"

namespace grindle {
namespace {

struct Controls : TileCosts {
    int GetPassingCost(const PathNode&, const PathNode&) const { return 100; }
};

}  // namespace

void WorldPathFinder::OnComponentsInstalled() {
    const WorldLayout& layout = *World->Layout;
    // A size below a half keeps the default of two, which also keeps zero out of the divisions by
    // tileSize_.
    if (layout.PathFindingTileSize >= FixedNumber::Half) tileSize_ = layout.PathFindingTileSize;
    std::vector<FVector> places;
    for (const auto* circles : {&layout.TeamSpawnPoints().All(), &layout.ControlZones}) {
        for (const CircleShape* circle : *circles) places.push_back(circle->Position);
    }
    grid_ = GenerateTiles(layout.PhysicalWorld(), places, tileSize_);
    if (!grid_.tiles.empty()) search_ = std::make_unique<QZPathFinder>(grid_.width, grid_.height);
}

const Tile* WorldPathFinder::GetTileFromWorld(FVector position) const {
    const FVector at = (position - grid_.offset) / tileSize_;
    // Rounds to the nearest index: with offset 0 and tile size 2, an x of 2.9 gives 1.45 and
    // column 1, while 3.1 gives 1.55 and column 2.
    const int x = FixedMath::RoundToInt(at.X());
    const int y = FixedMath::RoundToInt(at.Y());
    const bool inside = x >= 0 && y >= 0 && x < grid_.width && y < grid_.height;
    return inside ? &grid_.tiles[static_cast<size_t>(x + y * grid_.width)] : nullptr;
}

Tile* WorldPathFinder::GetClampedTileFromWorld(FVector position) {
    if (grid_.tiles.empty()) return nullptr;
    const FVector at = (position - grid_.offset) / tileSize_;
    const int x = std::clamp(FixedMath::RoundToInt(at.X()), 0, grid_.width - 1);
    const int y = std::clamp(FixedMath::RoundToInt(at.Y()), 0, grid_.height - 1);
    return &grid_.tiles[static_cast<size_t>(x + y * grid_.width)];
}

bool WorldPathFinder::IsPositionFree(FVector position) const {
    const Tile* tile = GetTileFromWorld(position);
    return tile && tile->Blockers == 0;
}

void WorldPathFinder::FindPath(FVector from, FVector to, std::vector<FVector>& path) {
    path.clear();
    // There is a search only for a grid with tiles, so the clamped lookups below cannot return
    // null.
    if (!search_) return;
    const Tile* start = GetClampedTileFromWorld(from);
    const Tile* goal = GetClampedTileFromWorld(to);
    if (start == goal) {
        path.push_back(to);
        return;
    }
    // Pulls a blocked goal back by one tile size at a time. If it reaches the start tile, that
    // tile's centre is the whole path, even if the tile is blocked itself.
    while (goal->Blockers > 0) {
        to = FVector::MoveTowards(to, from, tileSize_);
        goal = GetClampedTileFromWorld(to);
        if (goal != start) continue;
        path.push_back(start->WorldPosition);
        return;
    }
    const PathNode* node = search_->FindPath(start->tileX, start->tileY, goal->tileX, goal->tileY,
                                             World->Frame(), Controls{{grid_}});
    visitsThisFrame_ += search_->VisitedCount();
    for (; node; node = node->origin) {
        path.push_back(
            grid_.tiles[static_cast<size_t>(node->x + node->y * grid_.width)].WorldPosition);
    }
    if (path.empty()) return;
    // The origins lead from the goal back to the start, hence the reversal. The end tiles' centres
    // then give way to the exact points, the goal as it was pulled back.
    std::reverse(path.begin(), path.end());
    path.front() = from;
    path.back() = to;
}

}  // namespace grindle
