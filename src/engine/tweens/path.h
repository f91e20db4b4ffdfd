#pragma once

#include <glm/vec3.hpp>
#include <vector>

#include "engine/tweens/value_tween.h"

namespace grindle {

// A soft curve through points.
class Path {
  public:
    explicit Path(std::vector<glm::vec3> points);
    // The point after a part of the path's length, from 0 to 1.
    glm::vec3 At(float part) const;

  private:
    std::vector<glm::vec3> line_;   // the curve in short pieces
    std::vector<float> distances_;  // from the start to each of its points
};

// What a tween moves from 0 to 1 to take a place along a path.
Property<float> Along(Property<glm::vec3> place, std::vector<glm::vec3> points);

}  // namespace grindle
