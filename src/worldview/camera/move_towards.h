#pragma once

#include <glm/geometric.hpp>

namespace grindle {

// A step of at most that length, which never goes past the target.
template <class Vector>
Vector MoveTowards(const Vector& from, const Vector& to, float most) {
    const Vector way = to - from;
    const float length = glm::length(way);
    return length <= most || length == 0 ? to : from + way * (most / length);
}

}  // namespace grindle
