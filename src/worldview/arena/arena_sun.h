#pragma once

#include <glm/vec2.hpp>

namespace grindle {

class SceneObject;

// The sun of all arenas. It stands on the left, so that each side of a block has a light of its
// own.
void AddArenaSun(SceneObject& parent);

// Where the shadow of something so high ends, seen from its foot on the floor.
glm::vec2 ShadowOf(float height);

}  // namespace grindle
