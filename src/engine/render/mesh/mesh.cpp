#include "engine/render/mesh/mesh.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <utility>

namespace grindle {

Mesh::Mesh(std::vector<MeshVertex> vertices, std::vector<uint16_t> indices,
           std::vector<std::string> bones)
    : vertices_(std::move(vertices)), indices_(std::move(indices)), bones_(std::move(bones)) {
    if (vertices_.empty()) return;
    min_ = max_ = vertices_.front().position;
    for (const MeshVertex& vertex : vertices_) {
        min_ = glm::min(min_, vertex.position);
        max_ = glm::max(max_, vertex.position);
    }
    radius_ = glm::length(max_ - min_) * 0.5f;
}

}  // namespace grindle
