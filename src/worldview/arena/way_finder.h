#pragma once

#include <glm/vec3.hpp>
#include <vector>

#include "simulation/spatial/path_tiles.h"

namespace grindle {

// Ways that bots could take, for views and tools. The match itself searches elsewhere: what it
// finds, and how much of that in a frame, is the same for all participants.
class WayFinder {
  public:
    // Knows all ground that can be reached from these places.
    WayFinder(const PhysicsWorld& world, const std::vector<FVector>& places, FixedNumber tileSize);

    const TileGrid& Grid() const { return grid_; }
    // A way by the centres of the tiles between; empty when there is none.
    std::vector<glm::vec3> Find(glm::vec3 from, glm::vec3 to) const;

  private:
    const Tile* TileAt(glm::vec3 place) const;

    float tileSize_;
    TileGrid grid_;
};

}  // namespace grindle
