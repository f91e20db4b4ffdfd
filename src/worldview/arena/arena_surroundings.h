#pragma once

#include <glm/vec2.hpp>
#include <memory>

#include "engine/render/mesh/mesh.h"

namespace grindle {

class ArenaLook;
class MeshBuilder;
struct ArenaPlan;

// How much of the night covers a place outside the walls: 0 at the walls.
float NightAt(const ArenaPlan& plan, glm::vec2 place);

// The ground around an arena.
void BuildGround(const ArenaPlan& plan, const ArenaLook& look, MeshBuilder& mesh);

// The lower part of the sky with hills before it. What is above has a single colour, that of the
// camera's background.
std::shared_ptr<const Mesh> BuildSky(const ArenaLook& look);

}  // namespace grindle
