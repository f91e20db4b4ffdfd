#include "match/views/arena_scenery.h"

#include <random>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/prototypes/prototypes.h"
#include "match/views/arena_view.h"

namespace grindle {
namespace {

// On the side of the camera nothing may stand in the way of the view.
constexpr const char* kLow[] = {"props/rock", "props/barrel", "props/crate", "props/rock"};
constexpr const char* kAny[] = {"props/tree", "props/tree", "props/rock", "props/tree",
                                "props/crate"};

class Scenery {
  public:
    Scenery(Prototypes& prototypes, SceneObject& parent)
        : prototypes_(prototypes), parent_(parent) {}

    template <size_t N>
    void PlaceRow(glm::vec2 from, glm::vec2 to, const char* const (&kinds)[N]) {
        constexpr float kStep = 3.6f;
        constexpr float kAside = 1.2f;
        const auto count = static_cast<int>(glm::distance(from, to) / kStep);
        for (int i = 0; i <= count; ++i) {
            const glm::vec2 place =
                glm::mix(from, to, static_cast<float>(i) / static_cast<float>(count));
            const auto& kind = kinds[random_() % N];
            SceneObject& thing =
                parent_.GetEngine()->Instantiate(*prototypes_.Find(kind), &parent_);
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

    Prototypes& prototypes_;
    SceneObject& parent_;
    std::minstd_rand random_{7};
};

}  // namespace

void PlaceScenery(const WorldLayoutTemplate& layout, Prototypes& prototypes, SceneObject& parent) {
    Scenery scenery(prototypes, parent);
    for (const float fromWall : {2.2f, 6.0f, 10.0f}) {
        const glm::vec2 half = HalfSizeOf(layout) + fromWall;
        scenery.PlaceRow({-half.x, half.y}, {half.x, half.y}, kAny);
        scenery.PlaceRow({-half.x, -half.y}, {half.x, -half.y}, kLow);
        scenery.PlaceRow({-half.x, 3 - half.y}, {-half.x, half.y - 3}, kAny);
        scenery.PlaceRow({half.x, 3 - half.y}, {half.x, half.y - 3}, kAny);
    }
}

}  // namespace grindle
