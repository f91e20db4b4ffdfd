#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

namespace grindle {

// Rotations as people write them: degrees about x (nods), y (turns; 90 turns +z to +x) and z
// (leans), the lean first and the turn last.
glm::quat FromEuler(glm::vec3 degrees);
// Each from 0 to 360. Straight up or down there is no telling turn from lean: all of it is turn.
glm::vec3 ToEuler(const glm::quat& rotation);

// The same angles, each at most half a turn away from where it starts.
glm::vec3 ShortestWay(glm::vec3 fromDegrees, glm::vec3 toDegrees);

}  // namespace grindle
