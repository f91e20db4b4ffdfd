#include "engine/render/mesh/mesh_builder.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <glm/mat3x3.hpp>
#include <glm/matrix.hpp>
#include <utility>

#include "engine/render/mesh/triangulate.h"
#include "foundation/core/errors.h"

namespace grindle {

MeshBuilder& MeshBuilder::Paint(Colour colour) {
    colour_ = colour;
    return *this;
}

MeshBuilder& MeshBuilder::PaintAsMaterial(float shade) {
    colour_ = Colour{shade, shade, shade, 0};
    return *this;
}

MeshBuilder& MeshBuilder::Bone(std::string_view bone) {
    const auto known = std::find(bones_.begin(), bones_.end(), bone);
    bone_ = static_cast<uint32_t>(known - bones_.begin());
    if (known == bones_.end()) bones_.emplace_back(bone);
    return *this;
}

MeshBuilder& MeshBuilder::At(const glm::mat4& placement) {
    placement_ = placement;
    return *this;
}

uint16_t MeshBuilder::Vertex(glm::vec3 position, glm::vec3 normal) {
    if (vertices_.size() > UINT16_MAX)
        throw InvalidOperationError("The mesh has too many corners.");
    const glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(placement_)));
    vertices_.push_back({glm::vec3(placement_ * glm::vec4(position, 1)),
                         glm::normalize(turn * normal), colour_, bone_});
    return static_cast<uint16_t>(vertices_.size() - 1);
}

// The order of the corners does not matter: the normals say which side is the front.
void MeshBuilder::Triangle(uint16_t a, uint16_t b, uint16_t c) {
    const glm::vec3 p = vertices_[a].position;
    const glm::vec3 face = glm::cross(vertices_[b].position - p, vertices_[c].position - p);
    if (glm::dot(face, face) < 1e-14f) return;
    const glm::vec3 front = vertices_[a].normal + vertices_[b].normal + vertices_[c].normal;
    // Space is left-handed, so a counter-clockwise face looks against its cross product.
    if (glm::dot(face, front) > 0) std::swap(b, c);
    indices_.insert(indices_.end(), {a, b, c});
}

void MeshBuilder::Quad(uint16_t a, uint16_t b, uint16_t c, uint16_t d) {
    Triangle(a, b, c);
    Triangle(a, c, d);
}

// Each face has four corners of its own; the bevels join those of neighbouring faces.
void MeshBuilder::Box(glm::vec3 centre, glm::vec3 size, float bevel) {
    const glm::vec3 half = size * 0.5f;
    uint16_t corners[3][8];  // by the face's axis, and one bit for each positive coordinate
    for (int axis = 0; axis < 3; ++axis) {
        for (int bits = 0; bits < 8; ++bits) {
            glm::vec3 position;
            glm::vec3 normal(0);
            for (int i = 0; i < 3; ++i) {
                const float sign = bits >> i & 1 ? 1.0f : -1.0f;
                position[i] = sign * (i == axis ? half[i] : half[i] - bevel);
                if (i == axis) normal[i] = sign;
            }
            corners[axis][bits] = Vertex(centre + position, normal);
        }
    }
    for (int axis = 0; axis < 3; ++axis) {
        const int u = 1 << (axis + 1) % 3;
        const int v = 1 << (axis + 2) % 3;
        const int side = 1 << axis;
        const auto& own = corners[axis];
        const auto& next = corners[(axis + 1) % 3];
        for (const int s : {0, side}) {
            Quad(own[s], own[s | u], own[s | u | v], own[s | v]);
            if (bevel == 0) continue;
            for (const int t : {0, u})
                Quad(own[s | t], own[s | t | v], next[s | t | v], next[s | t]);
        }
    }
    if (bevel == 0) return;
    for (int bits = 0; bits < 8; ++bits) {
        Triangle(corners[0][bits], corners[1][bits], corners[2][bits]);
    }
}

void MeshBuilder::Turned(glm::vec3 start, glm::vec3 along, std::span<const RingPoint> profile,
                         int sides) {
    const glm::vec3 up = glm::normalize(along);
    const glm::vec3 other = std::abs(up.y) > 0.9f ? glm::vec3(0, 0, 1) : glm::vec3(0, 1, 0);
    const glm::vec3 right = glm::normalize(glm::cross(other, up));
    const glm::vec3 forward = glm::cross(right, up);

    uint16_t below = 0;
    int countBelow = 0;
    for (const RingPoint& point : profile) {
        // All corners of a flat or round end's middle are the same one.
        constexpr float kNone = 1e-5f;
        const bool isMiddle = point.radius < kNone && std::abs(point.normal.x) < kNone;
        const int count = isMiddle ? 1 : sides;
        const auto first = static_cast<uint16_t>(vertices_.size());
        for (int i = 0; i < count; ++i) {
            const float angle = glm::two_pi<float>() * i / sides;
            const glm::vec3 out = right * std::cos(angle) + forward * std::sin(angle);
            Vertex(start + up * point.height + out * point.radius,
                   out * point.normal.x + up * point.normal.y);
        }
        for (int i = 0; countBelow > 0 && i < sides; ++i) {
            const int next = (i + 1) % sides;
            Quad(below + i % countBelow, below + next % countBelow, first + next % count,
                 first + i % count);
        }
        below = first;
        countBelow = count;
    }
}

void MeshBuilder::Ball(glm::vec3 centre, glm::vec3 radii, int sides) {
    const glm::mat4 outer = placement_;
    glm::mat4 stretched(1);
    for (int i = 0; i < 3; ++i) stretched[i][i] = radii[i];
    stretched[3] = glm::vec4(centre, 1);
    placement_ = outer * stretched;

    std::vector<RingPoint> profile;
    const int rings = sides / 2;
    for (int i = 0; i <= rings; ++i) {
        const float angle = glm::pi<float>() * i / rings;
        const glm::vec2 out(std::sin(angle), -std::cos(angle));
        profile.push_back({out.x, out.y, out});
    }
    Turned({0, 0, 0}, {0, 1, 0}, profile, sides);
    placement_ = outer;
}

void MeshBuilder::Cylinder(glm::vec3 from, glm::vec3 to, float fromRadius, float toRadius,
                           float bevel, int sides) {
    const float height = glm::length(to - from);
    const glm::vec2 side = glm::normalize(glm::vec2(height, fromRadius - toRadius));
    const glm::vec2 down(0, -1);
    const glm::vec2 up(0, 1);
    const RingPoint profile[] = {
        {0, 0, down},
        {std::max(0.0f, fromRadius - bevel), 0, down},
        {fromRadius, bevel, side},
        {toRadius, height - bevel, side},
        {std::max(0.0f, toRadius - bevel), height, up},
        {0, height, up},
    };
    Turned(from, to - from, profile, sides);
}

void MeshBuilder::Tube(glm::vec3 from, glm::vec3 to, float fromRadius, float toRadius, int sides) {
    const float height = glm::length(to - from);
    const glm::vec2 side = glm::normalize(glm::vec2(height, fromRadius - toRadius));
    const RingPoint profile[] = {{fromRadius, 0, side}, {toRadius, height, side}};
    Turned(from, to - from, profile, sides);
}

void MeshBuilder::Capsule(glm::vec3 from, glm::vec3 to, float fromRadius, float toRadius,
                          int sides) {
    const float height = glm::length(to - from);
    std::vector<RingPoint> profile;
    const int rings = std::max(2, sides / 4);
    const auto cap = [&](float centre, float radius, int first, int last) {
        for (int i = first; i <= last; ++i) {
            const float angle = glm::half_pi<float>() * i / rings;
            const glm::vec2 out(std::cos(angle), std::sin(angle));
            profile.push_back({out.x * radius, centre + out.y * radius, out});
        }
    };
    cap(0, fromRadius, -rings, 0);
    cap(height, toRadius, 0, rings);
    Turned(from, to - from, profile, sides);
}

void MeshBuilder::Disc(glm::vec3 centre, float radius, int sides) {
    const RingPoint profile[] = {{0, 0, {0, 1}}, {radius, 0, {0, 1}}};
    Turned(centre, {0, 1, 0}, profile, sides);
}

void MeshBuilder::Flat(std::span<const glm::vec2> outline, float height,
                       const std::function<Colour(glm::vec2)>& paint) {
    const auto first = static_cast<uint16_t>(vertices_.size());
    for (const glm::vec2 point : outline) {
        Paint(paint(point));
        Vertex({point.x, height, point.y}, {0, 1, 0});
    }
    for (size_t i = 2; i < outline.size(); ++i) Triangle(first, first + i - 1, first + i);
}

void MeshBuilder::Wall(std::span<const glm::vec2> outline, float bottom, float top, float bevel) {
    const size_t count = outline.size();
    const float winding = SignedArea(outline) < 0 ? -1.0f : 1.0f;
    const auto outwards = [&](size_t edge) {
        const glm::vec2 along = outline[(edge + 1) % count] - outline[edge % count];
        return glm::normalize(glm::vec2(along.y, -along.x)) * winding;
    };

    std::vector<uint16_t> cap;
    for (size_t i = 0; i < count; ++i) {
        const glm::vec2 before = outwards(i + count - 1);
        const glm::vec2 after = outwards(i);
        // The inner corner lies one bevel away from both edges.
        const glm::vec2 inwards = -(before + after) / (1 + glm::dot(before, after)) * bevel;
        const glm::vec2 corner = outline[i] + inwards;
        cap.push_back(Vertex({corner.x, top, corner.y}, {0, 1, 0}));
    }
    const std::vector<uint16_t> triangles = Triangulate(outline);
    for (size_t i = 0; i < triangles.size(); i += 3) {
        Triangle(cap[triangles[i]], cap[triangles[i + 1]], cap[triangles[i + 2]]);
    }

    for (size_t i = 0; i < count; ++i) {
        const glm::vec2 a = outline[i];
        const glm::vec2 b = outline[(i + 1) % count];
        const glm::vec2 out = outwards(i);
        const glm::vec3 normal(out.x, 0, out.y);
        const uint16_t upperA = Vertex({a.x, top - bevel, a.y}, normal);
        const uint16_t upperB = Vertex({b.x, top - bevel, b.y}, normal);
        Quad(Vertex({a.x, bottom, a.y}, normal), Vertex({b.x, bottom, b.y}, normal), upperB,
             upperA);
        if (bevel > 0) Quad(upperA, upperB, cap[(i + 1) % count], cap[i]);
    }
}

std::shared_ptr<const Mesh> MeshBuilder::Build() {
    auto mesh =
        std::make_shared<const Mesh>(std::move(vertices_), std::move(indices_), std::move(bones_));
    *this = MeshBuilder();
    return mesh;
}

}  // namespace grindle
