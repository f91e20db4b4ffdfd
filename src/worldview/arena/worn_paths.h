#pragma once

#include <glm/vec2.hpp>
#include <vector>

#include "simulation/spatial/path_tiles.h"

namespace grindle {

class GameWorld;
class WorldLayout;

// Where the floor of an arena is worn: on the ways between the places that a match is about.
class WornPaths {
  public:
    explicit WornPaths(const GameWorld& world);

    // How worn the floor is: from 0, where hardly anybody goes, to 1.
    float At(glm::vec2 point) const;
    // True on places that scripts and modes use, with as much room as they need at the most.
    bool IsPlace(glm::vec2 point) const;

  private:
    void FindWays(const WorldLayout& layout, const std::vector<FVector>& starts,
                  const std::vector<FVector>& goals);

    std::vector<glm::vec2> places_;
    std::vector<std::vector<glm::vec2>> ways_;
};

}  // namespace grindle
