#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <span>
#include <vector>

namespace grindle {

// Cuts a simple polygon, hollow corners allowed and wound either way, into triangles: three indices
// each. What is left of an outline that crosses itself is dropped.
std::vector<uint16_t> Triangulate(std::span<const glm::vec2> outline);

// Twice the area, positive for an outline that runs counter-clockwise.
float SignedArea(std::span<const glm::vec2> outline);

}  // namespace grindle
