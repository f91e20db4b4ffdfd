#pragma once

#include <memory>
#include <vector>

#include "simulation/core/component.h"
#include "simulation/spatial/path_finder.h"
#include "simulation/spatial/path_tiles.h"

namespace grindle {

// Ways across the arena, for those who cannot see it.
class WorldPathFinder : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "WorldPathFinder"; }
    void OnComponentsInstalled() override;
    void Tick() override { visitsThisFrame_ = 0; }

    // Whether to wait for the next frame before searching, because searches share the frames.
    bool ShouldWaitToSearch() const { return visitsThisFrame_ >= MaxTileVisitCountPerTick; }
    // Finds a path from one point to another, by the centres of the tiles between; empty: no way. A
    // goal inside something is moved towards the start until it is free.
    void FindPath(FVector from, FVector to, std::vector<FVector>& path);

    const TileGrid& Grid() const { return grid_; }
    bool IsPositionFree(FVector position) const;
    const Tile* GetTileFromWorld(FVector position) const;  // null outside the grid
    Tile* GetClampedTileFromWorld(FVector position);       // null when there is no grid

  private:
    static constexpr int MaxTileVisitCountPerTick = 150;

    TileGrid grid_;
    FixedNumber tileSize_ = FixedNumber::Two;
    std::unique_ptr<QZPathFinder> search_;
    int visitsThisFrame_ = 0;
};

}  // namespace grindle
