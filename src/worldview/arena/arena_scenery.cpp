#include "worldview/arena/arena_scenery.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <vector>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "worldview/arena/arena_look.h"
#include "worldview/arena/arena_plan.h"
#include "worldview/arena/dice.h"
#include "worldview/arena/taken_places.h"

namespace grindle {
namespace {

class Scenery {
  public:
    explicit Scenery(SceneObject& parent) : parent_(parent), taken_(parent) {}

    void PlaceRow(glm::vec2 from, glm::vec2 to, const std::vector<SceneObject*>& kinds,
                  float size) {
        constexpr float kStep = 3.6f;
        constexpr float kAside = 1.2f;
        constexpr float kRoom = 1.4f;
        if (kinds.empty()) return;
        const auto count = static_cast<int>(glm::distance(from, to) / (kStep * size));
        for (int i = 0; i <= count; ++i) {
            const glm::vec2 place =
                glm::mix(from, to, static_cast<float>(i) / static_cast<float>(count)) +
                glm::vec2(dice_.Between(-kAside, kAside), dice_.Between(-kAside, kAside));
            const SceneObject& kind = *dice_.OneOf(kinds);
            if (!taken_.IsFree(place, kRoom * size)) continue;
            Transform& thing = parent_.GetEngine()->Instantiate(kind, &parent_).transform;
            thing.SetPosition({place.x, kOutside, place.y});
            thing.SetRotation(FromEuler({0, dice_.Between(0, 360), 0}));
            thing.SetLocalScale(glm::vec3(dice_.Between(0.8f, 1.3f) * size));
        }
    }

  private:
    SceneObject& parent_;
    const TakenPlaces taken_;
    Dice dice_{7};
};

// What stands on blocks of one kind.
class BlockTops {
  public:
    BlockTops(const SceneObject* cover, const SceneObject* ornament, SceneObject& parent)
        : cover_(cover), ornament_(ornament), parent_(parent) {}

    void PlaceOn(const ArenaPlan::Body& body) const {
        const Rect area = BoundsOf(body.outline);
        const glm::vec2 size = area.Size();
        // Only rectangles get a cover: it would hang over the edges of any other form.
        const bool isRectangle = std::ranges::all_of(body.outline, [&](glm::vec2 point) {
            return (point.x == area.min.x || point.x == area.max.x) &&
                   (point.y == area.min.y || point.y == area.max.y);
        });
        const glm::vec3 top(area.Centre().x, body.height, area.Centre().y);
        if (isRectangle) Place(cover_, top, {size.x, 1, size.y});
        Place(ornament_, top, glm::vec3(std::min(size.x, size.y)));
    }

  private:
    void Place(const SceneObject* kind, glm::vec3 place, glm::vec3 scale) const {
        if (!kind) return;
        Transform& thing = parent_.GetEngine()->Instantiate(*kind, &parent_).transform;
        thing.SetPosition(place);
        thing.SetLocalScale(scale);
    }

    const SceneObject* cover_;
    const SceneObject* ornament_;
    SceneObject& parent_;
};

}  // namespace

// The scenery gets larger and rarer the farther out it stands.
void PlaceScenery(const ArenaPlan& plan, const ArenaLook& look, SceneObject& parent) {
    struct Row {
        float fromWall;
        float size;
    };
    Scenery scenery(parent);
    for (const Row& row : {Row{2.2f, 1}, Row{6, 1.4f}, Row{10, 2}, Row{15, 2.8f}}) {
        const glm::vec2 half = plan.half + row.fromWall;
        const glm::vec2 side(half.x, half.y - 3);
        scenery.PlaceRow({-half.x, half.y}, half, look.scenery, row.size);
        scenery.PlaceRow(-half, {half.x, -half.y}, look.lowScenery, row.size);
        scenery.PlaceRow(-side, {-side.x, side.y}, look.scenery, row.size);
        scenery.PlaceRow({side.x, -side.y}, side, look.scenery, row.size);
    }
}

void PlaceOnBlocks(const ArenaPlan& plan, const ArenaLook& look, SceneObject& parent) {
    using Kind = ArenaPlan::Body::Kind;
    const BlockTops walls(look.wallCover, look.onWall, parent);
    const bool hasOthers = look.otherWallCover || look.onOtherWall;
    const BlockTops others(look.otherWallCover, look.onOtherWall, parent);
    const BlockTops obstacles(look.obstacleCover, look.onObstacle, parent);
    int built = 0;
    for (const ArenaPlan::Body& body : plan.bodies) {
        if (body.kind == Kind::Obstacle) obstacles.PlaceOn(body);
        if (body.kind != Kind::Wall) continue;
        const bool isOther = built++ / 2 % 2 != 0;  // two that face each other are alike
        (hasOthers && isOther ? others : walls).PlaceOn(body);
    }
}

}  // namespace grindle
