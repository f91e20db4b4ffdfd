#pragma once

#include <vector>

#include "foundation/math/fvector.h"

namespace grindle {

class PhysicsWorld;

// One cell of the grid on which bots find their way.
struct Tile {
    int tileX = 0;
    int tileY = 0;
    FVector WorldPosition;  // of its centre
    int Cost = 100;         // dearer beside walls and pits
    int Blockers = 0;       // nobody gets through while there are any
};

struct TileGrid {
    int width = 0;
    int height = 0;
    FVector offset;           // the centre of the first tile
    std::vector<Tile> tiles;  // row by row
};

// Lays tiles over all the ground that can be reached from these places. What lies between but
// cannot be walked on is blocked for good. Looks no further than 50 units beyond the places, so a
// level that is open at its edge costs no more than that.
TileGrid GenerateTiles(const PhysicsWorld& world, const std::vector<FVector>& places,
                       FixedNumber tileSize);

}  // namespace grindle
