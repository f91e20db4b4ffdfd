#pragma once

#include <glm/vec2.hpp>
#include <vector>

#include "engine/render/rect.h"

namespace grindle {

// An area of the floor, seen from above: x, and z as y. Its corners run counter-clockwise.
using Outline = std::vector<glm::vec2>;

Outline OutlineOf(const Rect& area);
Outline RoundOutline(glm::vec2 centre, float radius);
// The smallest convex one around all points.
Outline HullOf(Outline points);
// What two convex ones share; empty where they do not meet.
Outline Intersection(const Outline& a, const Outline& b);
// Larger by that much on every side.
Outline Grown(const Outline& outline, float by);

Rect BoundsOf(const Outline& outline);
float DistanceToLine(glm::vec2 point, glm::vec2 from, glm::vec2 to);
float DistanceToEdge(glm::vec2 point, const Outline& outline);
// One line that runs beside another: how far its corner is from theirs, in units of its distance.
// The lines before and after the corner are given by their normals.
glm::vec2 MitreOf(glm::vec2 before, glm::vec2 after);

}  // namespace grindle
