#pragma once

#include <glm/vec2.hpp>
#include <memory>

#include "engine/render/mesh/mesh.h"

namespace grindle {

class ArenaLook;
struct WorldLayoutTemplate;

inline constexpr float kWallHeight = 1.9f;
inline constexpr float kObstacleHeight = 0.8f;

// The ground, walls, obstacles and pits of an arena, built from the very shapes that heroes run
// into.
std::shared_ptr<const Mesh> BuildArena(const WorldLayoutTemplate& layout, const ArenaLook& look);

// From the middle to the outermost walls.
glm::vec2 HalfSizeOf(const WorldLayoutTemplate& layout);

}  // namespace grindle
