/*
 * Turns the collision world into a grid of tiles for path searches. GenerateTiles rounds the given
 * places to cells, and Ground floods outwards from them, testing a circle at each cell it reaches,
 * to learn where one can walk. The box around the walkable cells then becomes the grid, so tile
 * (0, 0) is the smallest corner of that box and not the world's origin. Cells that the flood did
 * not reach become blocked tiles, too.
 */
#include "simulation/spatial/path_tiles.h"

#include <algorithm>

#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {
namespace {

constexpr FixedNumber kMargin = FixedNumber::FromInt(50);

// A tile's place, counted from the world's origin.
struct Cell {
    int x, y;
};

constexpr Cell kNeighbours[] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, -1},
                                {0, 1},   {1, -1}, {1, 0},  {1, 1}};

Cell operator+(Cell a, Cell b) {
    return {a.x + b.x, a.y + b.y};
}

// The smallest box around some cells.
struct CellBox {
    explicit CellBox(Cell first) : min(first), max(first) {}
    void Add(Cell cell) {
        min = {std::min(min.x, cell.x), std::min(min.y, cell.y)};
        max = {std::max(max.x, cell.x), std::max(max.y, cell.y)};
    }
    int Width() const { return max.x - min.x + 1; }
    int Height() const { return max.y - min.y + 1; }
    bool Contains(Cell cell) const {
        return min.x <= cell.x && cell.x <= max.x && min.y <= cell.y && cell.y <= max.y;
    }

    Cell min, max;
};

// The walkable ground, flooded from the places.
class Ground {
  public:
    // Needs at least one place, since the first one seeds both boxes. The scanned box must have
    // its final size before the flood starts, because Index and the length of states_ depend on
    // it.
    Ground(const PhysicsWorld& world, const std::vector<Cell>& places, FixedNumber tileSize)
        : scanned_(places[0]), walkable_(places[0]) {
        for (Cell place : places) scanned_.Add(place);
        // With tiles of size 2 the margin is 50 / 2 = 25 cells on each side.
        const int margin = (kMargin / tileSize).IntValue();
        scanned_.Add(scanned_.min + Cell{-margin, -margin});
        scanned_.Add(scanned_.max + Cell{margin, margin});
        states_.resize(static_cast<size_t>(scanned_.Width()) *
                       static_cast<size_t>(scanned_.Height()));
        Flood(world, places, tileSize);
    }

    bool IsWalkable(Cell cell) const {
        return scanned_.Contains(cell) && states_[Index(cell)] == State::Walkable;
    }
    // The box around all walkable cells and the first place, whatever that is.
    const CellBox& Box() const { return walkable_; }

  private:
    enum class State : char { Unknown, Blocked, Walkable };

    size_t Index(Cell cell) const {
        return static_cast<size_t>(cell.x - scanned_.min.x) +
               static_cast<size_t>(cell.y - scanned_.min.y) * static_cast<size_t>(scanned_.Width());
    }
    void Flood(const PhysicsWorld& world, std::vector<Cell> open, FixedNumber tileSize) {
        while (!open.empty()) {
            const Cell cell = open.back();
            open.pop_back();
            // A cell can lie on the stack several times, pushed by different neighbours, and only
            // its first visit counts. The box must be asked before Index, which would wrap around
            // for a cell short of the minimum.
            if (!scanned_.Contains(cell) || states_[Index(cell)] != State::Unknown) continue;
            const FVector centre = FVector::FromWhole(cell.x, cell.y) * tileSize;
            if (world.TestCircle(centre, tileSize / 2, PhysicsUtils::WalkableCollisionMask)) {
                // The flood does not go on from here, so ground behind a wall stays Unknown unless
                // another way leads there.
                states_[Index(cell)] = State::Blocked;
                continue;
            }
            states_[Index(cell)] = State::Walkable;
            walkable_.Add(cell);
            for (Cell step : kNeighbours) open.push_back(cell + step);
        }
    }

    CellBox scanned_;
    CellBox walkable_;
    std::vector<State> states_;
};

}  // namespace

TileGrid GenerateTiles(const PhysicsWorld& world, const std::vector<FVector>& places,
                       FixedNumber tileSize) {
    if (places.empty()) return {};
    std::vector<Cell> cells;
    for (FVector place : places) {
        // A place at 6.2 with tiles of size 2 becomes cell 3, whose centre lies at 6.
        cells.push_back({FixedMath::RoundToInt(place.X() / tileSize),
                         FixedMath::RoundToInt(place.Y() / tileSize)});
    }
    const Ground ground(world, cells, tileSize);
    const Cell first = ground.Box().min;

    TileGrid grid{.width = ground.Box().Width(),
                  .height = ground.Box().Height(),
                  .offset = FVector::FromWhole(first.x, first.y) * tileSize};
    for (int y = 0; y < grid.height; ++y) {
        for (int x = 0; x < grid.width; ++x) {
            const Cell cell = first + Cell{x, y};
            const bool isWalkable = ground.IsWalkable(cell);
            // Cells outside the scanned box count as not walkable, so a walkable tile at its edge
            // costs 150, just like one beside a wall.
            const bool isOpen = std::ranges::all_of(
                kNeighbours, [&](Cell step) { return ground.IsWalkable(cell + step); });
            // The order of the loops matters: TileCosts looks for a tile at x + y * width.
            grid.tiles.push_back({.tileX = x,
                                  .tileY = y,
                                  .WorldPosition = FVector::FromWhole(cell.x, cell.y) * tileSize,
                                  .Cost = isWalkable && !isOpen ? 150 : 100,
                                  .Blockers = isWalkable ? 0 : 1});
        }
    }
    return grid;
}

}  // namespace grindle
