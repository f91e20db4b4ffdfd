#pragma once

#include <array>
#include <glm/mat4x4.hpp>
#include <memory>

#include "engine/render/colour.h"
#include "engine/render/mesh/mesh.h"

namespace grindle {

// A hero made of simple shapes: a big head, big hands, and one strong colour that says whose side
// they are on.
enum class HeroBuild { Ranger, Bruiser, Mage };
std::shared_ptr<const Mesh> BuildHeroMesh(HeroBuild build, Colour team, float detail = 0.75f);

enum HeroBone { kHips, kUpper, kHead, kLeftArm, kRightArm, kLeftLeg, kRightLeg, kHeroBones };
using HeroPose = std::array<glm::mat4, kHeroBones>;

// Walks on the spot with its stride from 0 (stands and breathes) to 1 (runs).
HeroPose PoseHero(const glm::mat4& place, float seconds, float stride);

}  // namespace grindle
