#include "worldview/arena/arena_litter.h"

#include <cmath>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/mesh_drawable.h"
#include "worldview/arena/arena_look.h"
#include "worldview/arena/arena_plan.h"
#include "worldview/arena/dice.h"
#include "worldview/arena/taken_places.h"
#include "worldview/arena/worn_paths.h"

namespace grindle {
namespace {

// Where litter may lie: beside a wall, and never on the ways of a match.
class QuietPlaces {
  public:
    QuietPlaces(const ArenaPlan& plan, const WornPaths& paths) : paths_(paths) {
        for (const ArenaPlan::Body& body : plan.bodies) walls_.Add(BoundsOf(body.outline));
        taken_ = walls_;
        for (const ArenaPlan::Circle& pit : plan.pits) {
            taken_.Add(Rect::Around(pit.centre, glm::vec2(2 * pit.radius)));
        }
    }

    bool Take(glm::vec2 place) {
        constexpr float kRoom = 1.3f;
        constexpr float kNearWalls = 2.8f;
        if (walls_.IsFree(place, kNearWalls) || !taken_.IsFree(place, kRoom)) return false;
        if (paths_.At(place) > 0.3f || paths_.IsPlace(place)) return false;
        taken_.Add(Rect::Around(place, glm::vec2(2)));
        return true;
    }

  private:
    const WornPaths& paths_;
    TakenPlaces walls_;
    TakenPlaces taken_;
};

}  // namespace

void PlaceLitter(const ArenaPlan& plan, const ArenaLook& look, const WornPaths& paths,
                 SceneObject& parent) {
    constexpr int kTries = 60;
    constexpr float kHeight = 0.01f;
    constexpr float kFaint = 0.65f;
    if (look.litter.empty()) return;
    QuietPlaces places(plan, paths);
    Dice dice(11);
    for (int i = 0; i < kTries; ++i) {
        const float x = dice.Between(-plan.half.x, plan.half.x);
        const float z = dice.Between(-plan.half.y, plan.half.y);
        const float turn = 90 * std::floor(dice.Between(0, 4));
        const float size = dice.Between(0.75f, 1.15f);
        if (!places.Take({x, z})) continue;
        SceneObject& thing = parent.GetEngine()->Instantiate(*dice.OneOf(look.litter), &parent);
        thing.transform.SetPosition({x, kHeight, z});
        thing.transform.SetRotation(FromEuler({0, turn, 0}));
        thing.transform.SetLocalScale({size, 1, size});
        thing.Get<MeshRenderer>()->OwnMaterial().flashColour = look.otherFloor.WithAlpha(kFaint);
    }
}

}  // namespace grindle
