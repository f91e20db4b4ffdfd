#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <memory>
#include <string>
#include <vector>

#include "engine/render/colour.h"
#include "foundation/core/live.h"

namespace grindle {

class AuthoredValue;

struct MeshVertex {
    glm::vec3 position;
    glm::vec3 normal;
    Colour32 colour;    // with no opacity it is shaded by this, and the material says the colour
    uint32_t bone = 0;  // the one that moves this vertex, where the mesh is a skin
};

// Triangles that never change once they are made. Front faces are those that a viewer sees
// counter-clockwise. MeshBuilder makes them.
class Mesh : public Live {
  public:
    Mesh(std::vector<MeshVertex> vertices, std::vector<uint16_t> indices,
         std::vector<std::string> bones = {});

    const std::vector<MeshVertex>& Vertices() const { return vertices_; }
    const std::vector<uint16_t>& Indices() const { return indices_; }
    // The names of the bones that the vertices count through. One without a name is the object that
    // the mesh is on.
    const std::vector<std::string>& Bones() const { return bones_; }
    // The smallest upright box around the mesh, and the sphere around that.
    glm::vec3 Min() const { return min_; }
    glm::vec3 Max() const { return max_; }
    glm::vec3 Centre() const { return (min_ + max_) * 0.5f; }
    float Radius() const { return radius_; }

  private:
    std::vector<MeshVertex> vertices_;
    std::vector<uint16_t> indices_;
    std::vector<std::string> bones_;
    glm::vec3 min_{0};
    glm::vec3 max_{0};
    float radius_ = 0;
};

// Prototypes write meshes as groups of shapes; authored_mesh.h says how.
void ReadValue(const AuthoredValue& from, std::shared_ptr<const Mesh>& to);

}  // namespace grindle
