#include "match/views/arena_scenery.h"

#include <random>
#include <vector>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "match/views/arena_look.h"
#include "match/views/arena_view.h"

namespace grindle {
namespace {

class Scenery {
  public:
    explicit Scenery(SceneObject& parent) : parent_(parent) {}

    void PlaceRow(glm::vec2 from, glm::vec2 to, const std::vector<SceneObject*>& kinds) {
        constexpr float kStep = 3.6f;
        constexpr float kAside = 1.2f;
        if (kinds.empty()) return;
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
        return least + (most - least) * static_cast<float>(random_() % 1000) / 1000;
    }

    SceneObject& parent_;
    std::minstd_rand random_{7};
};

}  // namespace

void PlaceScenery(const WorldLayoutTemplate& layout, const ArenaLook& look, SceneObject& parent) {
    Scenery scenery(parent);
    for (const float fromWall : {2.2f, 6.0f, 10.0f}) {
        const glm::vec2 half = HalfSizeOf(layout) + fromWall;
        scenery.PlaceRow({-half.x, half.y}, {half.x, half.y}, look.scenery);
        scenery.PlaceRow({-half.x, -half.y}, {half.x, -half.y}, look.lowScenery);
        scenery.PlaceRow({-half.x, 3 - half.y}, {-half.x, half.y - 3}, look.scenery);
        scenery.PlaceRow({half.x, 3 - half.y}, {half.x, half.y - 3}, look.scenery);
    }
}

}  // namespace grindle
