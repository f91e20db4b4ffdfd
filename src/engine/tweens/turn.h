#pragma once

#include <glm/vec3.hpp>

#include "engine/math/rotation.h"

namespace grindle {

// Euler angles in degrees, as tweens see them: asked to go to some, a tween turns the shortest way.
struct Turn {
    glm::vec3 degrees{0};

    friend Turn operator+(Turn a, Turn b) { return {a.degrees + b.degrees}; }
    friend Turn operator*(Turn turn, float factor) { return {turn.degrees * factor}; }
    friend Turn EndOf(Turn from, Turn to, bool relative) {
        return relative ? from + to : Turn{ShortestWay(from.degrees, to.degrees)};
    }
};

}  // namespace grindle
