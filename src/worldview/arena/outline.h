#pragma once

#include <glm/vec2.hpp>
#include <vector>

#include "engine/render/rect.h"

namespace grindle {

// An area of the floor, seen from above: x, and z as y. Its corners run counter-clockwise.
using Outline = std::vector<glm::vec2>;

Outline OutlineOf(const Rect& area);
Outline RoundOutline(glm::vec2 centre, float radius);
// The smallest convex outline around all points.
Outline HullOf(Outline points);
// What two convex outlines share; empty where they do not meet.
Outline Intersection(const Outline& a, const Outline& b);
// The outline, larger by that much on every side.
Outline Grown(const Outline& outline, float by);

Rect BoundsOf(const Outline& outline);
float DistanceToLine(glm::vec2 point, glm::vec2 from, glm::vec2 to);
float DistanceToEdge(glm::vec2 point, const Outline& outline);
// The corner of a line that runs beside another: how far it is from the corner of that one, in
// units of the distance between them. The lines before and after it are given by their normals.
glm::vec2 MitreOf(glm::vec2 before, glm::vec2 after);

}  // namespace grindle
