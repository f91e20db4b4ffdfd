#pragma once

#include <glm/vec2.hpp>
#include <span>

namespace grindle {

class Engine;

enum class PropKind { Crate, Barrel, Tree, Rock, Brazier };

struct PropPlace {
    PropKind kind;
    glm::vec2 place;  // x and z
    float turn = 0;   // in degrees
};

// Puts the floor, the walls and the things that stand around into the scene.
void BuildArena(Engine& engine, std::span<const PropPlace> props);

}  // namespace grindle
