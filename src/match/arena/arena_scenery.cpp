#include "match/arena/arena_scenery.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <random>
#include <vector>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/mesh_drawable.h"
#include "match/arena/arena_look.h"
#include "match/arena/arena_plan.h"
#include "match/arena/taken_places.h"
#include "match/arena/worn_paths.h"

namespace grindle {
namespace {

// The same arena looks the same every time.
class Dice {
  public:
    explicit Dice(unsigned seed) : random_(seed) {}
    float Between(float least, float most) {
        return least + (most - least) * static_cast<float>(random_() % 1000) / 1000;
    }
    const SceneObject& OneOf(const std::vector<SceneObject*>& kinds) {
        return *kinds[random_() % kinds.size()];
    }

  private:
    std::minstd_rand random_;
};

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
            const SceneObject& kind = dice_.OneOf(kinds);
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
        // A cover would hang over the edges of any other form.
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

// The farther out, the larger and the fewer.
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
    const BlockTops obstacles(look.obstacleCover, look.onObstacle, parent);
    for (const ArenaPlan::Body& body : plan.bodies) {
        if (body.kind != Kind::Fence) (body.kind == Kind::Wall ? walls : obstacles).PlaceOn(body);
    }
}

void PlaceLitter(const ArenaPlan& plan, const ArenaLook& look, const WornPaths& paths,
                 SceneObject& parent) {
    constexpr int kTries = 60;
    constexpr float kHeight = 0.01f;
    constexpr float kRoom = 1.3f;
    constexpr float kNearWalls = 2.8f;
    constexpr float kFaint = 0.65f;
    if (look.litter.empty()) return;
    TakenPlaces walls;
    for (const ArenaPlan::Body& body : plan.bodies) walls.Add(BoundsOf(body.outline));
    TakenPlaces taken = walls;
    for (const ArenaPlan::Circle& pit : plan.pits) {
        taken.Add(Rect::Around(pit.centre, glm::vec2(2 * pit.radius)));
    }
    Dice dice(11);
    for (int i = 0; i < kTries; ++i) {
        const glm::vec2 place(dice.Between(-plan.half.x, plan.half.x),
                              dice.Between(-plan.half.y, plan.half.y));
        const float turn = 90 * std::floor(dice.Between(0, 4));
        const float size = dice.Between(0.75f, 1.15f);
        if (walls.IsFree(place, kNearWalls) || !taken.IsFree(place, kRoom)) continue;
        if (paths.At(place) > 0.3f || paths.IsPlace(place)) continue;
        taken.Add(Rect::Around(place, glm::vec2(2)));
        SceneObject& thing = parent.GetEngine()->Instantiate(dice.OneOf(look.litter), &parent);
        thing.transform.SetPosition({place.x, kHeight, place.y});
        thing.transform.SetRotation(FromEuler({0, turn, 0}));
        thing.transform.SetLocalScale({size, 1, size});
        thing.Get<MeshRenderer>()->OwnMaterial().flashColour = look.otherFloor.WithAlpha(kFaint);
    }
}

}  // namespace grindle
