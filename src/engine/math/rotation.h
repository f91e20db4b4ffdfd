#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

namespace grindle {

// Rotations as people write them: degrees about x (nods), y (turns; 90 turns +z to +x) and z
// (leans), the lean first and the turn last.
glm::quat FromEuler(glm::vec3 degrees);
// Angles from 0 to 360. Straight up or down there is no telling turn from lean: all is turn.
glm::vec3 ToEuler(const glm::quat& rotation);

// Turns z to the direction and keeps y as upright as it can. Without a direction it turns nothing.
glm::quat LookRotation(glm::vec3 forward, glm::vec3 up = {0, 1, 0});
// Turns one direction to another the shortest way.
glm::quat FromTo(glm::vec3 from, glm::vec3 to);
// One step to a rotation, of at most so many degrees; it ends exactly there.
glm::quat RotateTowards(const glm::quat& from, const glm::quat& to, float degrees);

// Angles for the same rotation, each at most half a turn away from where it starts.
glm::vec3 ShortestWay(glm::vec3 fromDegrees, glm::vec3 toDegrees);

}  // namespace grindle
