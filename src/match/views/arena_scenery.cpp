/*
 * Puts prototypes from an ArenaLook into the scene, all as children of the given parent.
 * PlaceScenery lays rows of things around the arena through Scenery, which scatters them with
 * random numbers from a fixed seed. PlaceOnBlocks goes through the layers of the layout and lets
 * BlockTops put covers and ornaments on walls and obstacles. Sizes and heights come from the arena
 * view, so both fit the mesh built there.
 */
#include "match/views/arena_scenery.h"

#include <algorithm>
#include <glm/common.hpp>
#include <random>
#include <vector>

#include "config/gameplay/layout.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/rect.h"
#include "match/views/arena_look.h"
#include "match/views/arena_view.h"

namespace grindle {
namespace {

// All rows of one Scenery draw from the same generator, so the order of the calls is part of the
// result: another row, or one more random number per thing, changes everything placed after it.
class Scenery {
  public:
    explicit Scenery(SceneObject& parent) : parent_(parent) {}

    void PlaceRow(glm::vec2 from, glm::vec2 to, const std::vector<SceneObject*>& kinds) {
        constexpr float kStep = 3.6f;
        constexpr float kAside = 1.2f;
        if (kinds.empty()) return;
        // Counts the gaps, and there is one thing more than gaps: a row 20 long has 5 gaps of 4
        // and so 6 things.
        const auto count = static_cast<int>(glm::distance(from, to) / kStep);
        for (int i = 0; i <= count; ++i) {
            const glm::vec2 place =
                glm::mix(from, to, static_cast<float>(i) / static_cast<float>(count));
            const SceneObject* kind = kinds[random_() % kinds.size()];
            SceneObject& thing = parent_.GetEngine()->Instantiate(*kind, &parent_);
            thing.transform.SetPosition(
                {place.x + Between(-kAside, kAside), kGround, place.y + Between(-kAside, kAside)});
            thing.transform.SetRotation(FromEuler({0, Between(0, 360), 0}));
            thing.transform.SetLocalScale(glm::vec3(Between(0.8f, 1.3f)));
        }
    }

  private:
    static constexpr float kGround = -0.25f;
    float Between(float least, float most) {
        // Goes in a thousand equal steps from the least value to just short of the most.
        return least + (most - least) * static_cast<float>(random_() % 1000) / 1000;
    }

    SceneObject& parent_;
    std::minstd_rand random_{7};
};

// Stands on blocks of one height. Either prototype may be null; Place then leaves it out.
class BlockTops {
  public:
    BlockTops(const SceneObject* cover, const SceneObject* ornament, float height,
              SceneObject& parent)
        : cover_(cover), ornament_(ornament), height_(height), parent_(parent) {}

    void PlaceOn(const PhysicsLineTemplate& outline) const {
        if (!outline.closed || outline.edges.empty()) return;
        std::vector<glm::vec2> points;
        for (const auto& edge : outline.edges) {
            points.push_back(glm::vec2(edge->x2dp, edge->y2dp) / 100.0f);
        }
        // Starts at the first point and not at zero, or the area of a block far from the middle
        // would reach back to it.
        Rect area{points[0], points[0]};
        for (const glm::vec2 point : points) {
            area = {glm::min(area.min, point), glm::max(area.max, point)};
        }
        const glm::vec2 size = area.Size();
        // A cover would hang over the edges of any other form.
        const bool isRectangle = std::ranges::all_of(points, [&](glm::vec2 point) {
            // Comparing floats exactly works here, since the bounds are copies of these very
            // coordinates. The inner corner of an L matches neither side and rules the cover out.
            return (point.x == area.min.x || point.x == area.max.x) &&
                   (point.y == area.min.y || point.y == area.max.y);
        });
        if (isRectangle) Place(cover_, area.Centre(), {size.x, 1, size.y});
        // A block of 3 by 2 gets a cover scaled by 3 and 2, but an ornament scaled by 2 in all
        // directions, so that it fits the shorter side undistorted.
        Place(ornament_, area.Centre(), glm::vec3(std::min(size.x, size.y)));
    }

  private:
    void Place(const SceneObject* kind, glm::vec2 place, glm::vec3 scale) const {
        if (!kind) return;
        Transform& thing = parent_.GetEngine()->Instantiate(*kind, &parent_).transform;
        thing.SetPosition({place.x, height_, place.y});
        thing.SetLocalScale(scale);
    }

    const SceneObject* cover_;
    const SceneObject* ornament_;
    float height_;
    SceneObject& parent_;
};

}  // namespace

void PlaceScenery(const WorldLayoutTemplate& layout, const ArenaLook& look, SceneObject& parent) {
    Scenery scenery(parent);
    for (const float fromWall : {2.2f, 6.0f, 10.0f}) {
        const glm::vec2 half = HalfSizeOf(layout) + fromWall;
        scenery.PlaceRow({-half.x, half.y}, {half.x, half.y}, look.scenery);
        scenery.PlaceRow({-half.x, -half.y}, {half.x, -half.y}, look.lowScenery);
        // The side rows stop 3 short of the corners, where the rows above already stand: with a
        // half size of 20 they run from -17 to 17.
        scenery.PlaceRow({-half.x, 3 - half.y}, {-half.x, half.y - 3}, look.scenery);
        scenery.PlaceRow({half.x, 3 - half.y}, {half.x, half.y - 3}, look.scenery);
    }
}

void PlaceOnBlocks(const WorldLayoutTemplate& layout, const ArenaLook& look, SceneObject& parent) {
    const BlockTops walls(look.wallCover, look.onWall, kWallHeight, parent);
    const BlockTops obstacles(look.obstacleCover, look.onObstacle, kObstacleHeight, parent);
    for (const auto& layer : layout.layers) {
        const bool isWall =
            layer->layer == PhysicsLayer::Wall || layer->layer == PhysicsLayer::HighWall;
        // Impassable walls get no tops. Of the other walls and the obstacles only the lines are
        // used, not the circles.
        if (!isWall && layer->layer != PhysicsLayer::Obstacle) continue;
        for (const auto& line : layer->lines) (isWall ? walls : obstacles).PlaceOn(*line);
    }
}

}  // namespace grindle
