#pragma once

#include <vector>

#include "worldview/arena/outline.h"

namespace grindle {

struct WorldLayoutTemplate;

inline constexpr float kWallHeight = 1.9f;
inline constexpr float kObstacleHeight = 0.8f;
inline constexpr float kFoot = 0.55f;
inline constexpr float kOutside = -0.25f;  // the height of the ground around the floor

// An arena as its shapes say it: what is built, painted or put there goes by this.
struct ArenaPlan {
    // Something that heroes run into.
    struct Body {
        enum class Kind {
            Fence,
            Wall,
            Obstacle
        };  // a fence is a piece of what surrounds the floor
        Kind kind;
        Outline outline;
        float height;
        Outline foot;  // larger by kFoot: where it darkens the floor
    };
    struct Circle {
        glm::vec2 centre;
        float radius;
    };

    glm::vec2 half{0};  // from the middle to the outermost walls
    Outline floor;      // what the walls enclose
    std::vector<Body> bodies;
    std::vector<Circle> pits;
};

// Cameras look into the arena along these directions, in degrees from north: where they stand, the
// fence is so low that nobody is hidden behind it.
ArenaPlan PlanOf(const WorldLayoutTemplate& layout, const std::vector<float>& views);

}  // namespace grindle
