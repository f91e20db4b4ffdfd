#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/render/colour.h"
#include "foundation/core/live.h"

namespace grindle {

struct MeshVertex {
    glm::vec3 position;
    glm::vec3 normal;
    Colour32 colour;
    uint32_t bone = 0;  // the one bone that a skinned mesh moves this vertex with
};

// Triangles that never change once they are made. Front faces are those that a viewer sees
// counter-clockwise. MeshBuilder makes them.
class Mesh : public Live {
  public:
    Mesh(std::vector<MeshVertex> vertices, std::vector<uint16_t> indices);

    const std::vector<MeshVertex>& Vertices() const { return vertices_; }
    const std::vector<uint16_t>& Indices() const { return indices_; }
    // The smallest upright box around it, and the sphere around that.
    glm::vec3 Min() const { return min_; }
    glm::vec3 Max() const { return max_; }
    glm::vec3 Centre() const { return (min_ + max_) * 0.5f; }
    float Radius() const { return radius_; }

  private:
    std::vector<MeshVertex> vertices_;
    std::vector<uint16_t> indices_;
    glm::vec3 min_{0};
    glm::vec3 max_{0};
    float radius_ = 0;
};

}  // namespace grindle
