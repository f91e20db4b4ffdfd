#pragma once

#include <functional>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <memory>
#include <span>
#include <string_view>

#include "engine/render/mesh/mesh.h"

namespace grindle {

// Puts meshes together from simple shapes:
//
//     MeshBuilder builder;
//     builder.Paint(Colour::Hex(0xD98E4A)).Box({0, 0.5f, 0}, {1, 1, 1}, 0.08f);
//     builder.Paint(Colour::Hex(0x5B4636)).Capsule({0, 1, 0}, {0, 2, 0}, 0.2f, 0.1f);
//     std::shared_ptr<const Mesh> mesh = builder.Build();
//
// All edges are closed and bevelled ones are shaded softly, so that an outline drawn around a shape
// has no gaps. Sides count the corners of round shapes; few are enough for small things.
class MeshBuilder {
  public:
    // Colour, bone and placement of the shapes that follow. Until one is given, the colour is that
    // of the material.
    MeshBuilder& Paint(Colour colour);
    MeshBuilder& PaintAsMaterial(float shade = 1);
    MeshBuilder& Bone(std::string_view bone);
    MeshBuilder& At(const glm::mat4& placement);

    void Box(glm::vec3 centre, glm::vec3 size, float bevel = 0);
    void Ball(glm::vec3 centre, glm::vec3 radii, int sides = 12);
    // A cylinder from one end to the other, each with its own radius.
    void Cylinder(glm::vec3 from, glm::vec3 to, float fromRadius, float toRadius, float bevel = 0,
                  int sides = 12);
    // A cylinder without its ends, where nobody sees them.
    void Tube(glm::vec3 from, glm::vec3 to, float fromRadius, float toRadius, int sides);
    void Capsule(glm::vec3 from, glm::vec3 to, float fromRadius, float toRadius, int sides = 10);
    // A disc flat on the floor, facing up.
    void Disc(glm::vec3 centre, float radius, int sides = 24);
    // A flat shape that faces up, on a convex outline in x and z; each corner has its own colour.
    void Flat(std::span<const glm::vec2> outline, float height,
              const std::function<Colour(glm::vec2)>& paint);
    // A wall stands on an outline in x and z and has a flat top; the bevel runs around the top.
    void Wall(std::span<const glm::vec2> outline, float bottom, float top, float bevel = 0);

    // Hands out the mesh that was built and starts anew.
    std::shared_ptr<const Mesh> Build();

  private:
    struct RingPoint {
        float radius;
        float height;
        glm::vec2 normal;  // outwards, upwards
    };

    uint16_t Vertex(glm::vec3 position, glm::vec3 normal);
    void Triangle(uint16_t a, uint16_t b, uint16_t c);
    void Quad(uint16_t a, uint16_t b, uint16_t c, uint16_t d);
    // Turns a profile around the line that starts at a point and runs along a direction.
    void Turned(glm::vec3 start, glm::vec3 along, std::span<const RingPoint> profile, int sides);

    std::vector<MeshVertex> vertices_;
    std::vector<uint16_t> indices_;
    std::vector<std::string> bones_;
    Colour32 colour_{255, 255, 255, 0};
    uint32_t bone_ = 0;
    glm::mat4 placement_{1};
};

}  // namespace grindle
