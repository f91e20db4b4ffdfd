#include "worldview/arena/arena_surroundings.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/gtc/constants.hpp>
#include <iterator>

#include "engine/render/mesh/mesh_builder.h"
#include "worldview/arena/arena_look.h"
#include "worldview/arena/arena_plan.h"
#include "worldview/arena/dice.h"

namespace grindle {
namespace {

// A strip of the sky or its hills, all around the viewer.
struct Strip {
    float radius;
    float bottom;
    Colour below;
    float top;
    Colour above;
    float hills = 0;  // how much the top goes up and down
};

void Add(const Strip& strip, std::vector<MeshVertex>& vertices, std::vector<uint16_t>& indices) {
    constexpr int kSides = 40;
    const size_t first = vertices.size();
    for (int side = 0; side < kSides; ++side) {
        const auto i = static_cast<float>(side);
        const float turn = glm::two_pi<float>() * i / kSides;
        const glm::vec3 foot(std::sin(turn) * strip.radius, 0, std::cos(turn) * strip.radius);
        const float wave = std::sin(i * 2.4f + strip.radius) + std::sin(i * 0.9f);
        vertices.push_back({foot + glm::vec3(0, strip.bottom, 0), {0, 1, 0}, strip.below});
        vertices.push_back(
            {foot + glm::vec3(0, strip.top + strip.hills * wave, 0), {0, 1, 0}, strip.above});
    }
    for (int side = 0; side < kSides; ++side) {
        const size_t here = first + 2 * static_cast<size_t>(side);
        const size_t next = first + 2 * static_cast<size_t>((side + 1) % kSides);
        for (const size_t corner : {here, next, next + 1, here, next + 1, here + 1}) {
            indices.push_back(static_cast<uint16_t>(corner));
        }
    }
}

// A cloud of three balls with a flat bottom, as far away as the sky.
void AddCloud(float turn, float height, float size, Colour colour,
              std::vector<MeshVertex>& vertices, std::vector<uint16_t>& indices) {
    constexpr float kRadius = 85;
    constexpr int kCorners = 12;
    for (const glm::vec3 ball : {glm::vec3(-1.1f, 0, 0.6f), {0, 0.1f, 1}, {1.2f, 0, 0.7f}}) {
        const size_t first = vertices.size();
        for (int i = 0; i < kCorners; ++i) {
            const float at = glm::two_pi<float>() * static_cast<float>(i) / kCorners;
            const float up = std::sin(at) * (std::sin(at) > 0 ? 0.62f : 0.16f);
            const float aside = turn + (ball.x + std::cos(at) * ball.z) * size / kRadius;
            vertices.push_back({{std::sin(aside) * kRadius, height + (ball.y + up * ball.z) * size,
                                 std::cos(aside) * kRadius},
                                {0, 1, 0},
                                colour});
        }
        for (size_t i = 1; i + 1 < kCorners; ++i) {
            for (const size_t corner : {first, first + i, first + i + 1}) {
                indices.push_back(static_cast<uint16_t>(corner));
            }
        }
    }
}

}  // namespace

float NightAt(const ArenaPlan& plan, glm::vec2 place) {
    constexpr float kDarkest = 0.44f;
    constexpr float kReached = 16;  // units beyond the walls
    const glm::vec2 beyond = glm::abs(place) - plan.half;
    const float way = std::clamp(std::max(beyond.x, beyond.y) / kReached, 0.0f, 1.0f);
    return kDarkest * way;
}

// The ground lies in rings around the floor, the first one a little below its edge. There is none
// under the floor: what is hidden would cost as much as what is seen.
void BuildGround(const ArenaPlan& plan, const ArenaLook& look, MeshBuilder& mesh) {
    constexpr float kRings[] = {-1, 4, 8, 12, 16, 45};
    const auto paint = [&](glm::vec2 point) {
        return Lerp(look.ground, look.night, NightAt(plan, point));
    };
    for (size_t ring = 0; ring + 1 < std::size(kRings); ++ring) {
        const Outline in = Grown(plan.floor, kRings[ring]);
        const Outline out = Grown(plan.floor, kRings[ring + 1]);
        for (size_t i = 0; i < in.size(); ++i) {
            const size_t next = (i + 1) % in.size();
            mesh.Flat(Outline{in[i], out[i], out[next], in[next]}, kOutside, paint);
        }
    }
}

std::shared_ptr<const Mesh> BuildSky(const ArenaLook& look) {
    const Colour haze = Lerp(look.horizon, look.night, 0.3f);
    std::vector<MeshVertex> vertices;
    std::vector<uint16_t> indices;
    // What is nearer comes first, as nothing is painted below it then.
    Add({72, -3, haze, 2.2f, Lerp(look.horizon, look.night, 0.76f), 1.1f}, vertices, indices);
    Add({80, -0.5f, haze, 3.8f, Lerp(look.horizon, look.night, 0.56f), 1.1f}, vertices, indices);
    constexpr int kClouds = 14;
    Dice dice(4);
    for (int i = 0; i < kClouds; ++i) {
        const float turn = glm::two_pi<float>() * (static_cast<float>(i) + dice.Between(0, 0.6f));
        const float height = i % 2 == 0 ? dice.Between(11, 17) : dice.Between(24, 36);
        AddCloud(turn / kClouds, height, dice.Between(5, 8),
                 Lerp(look.sky, look.horizon, dice.Between(0.2f, 0.34f)), vertices, indices);
    }
    Add({90, 1.5f, look.horizon, 6, look.sky}, vertices, indices);
    return std::make_shared<const Mesh>(std::move(vertices), std::move(indices));
}

}  // namespace grindle
