#include "gameui/gear/place_weapon.h"

#include <algorithm>
#include <cmath>

#include "app/config/config_extensions.h"
#include "config/rules/cards.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/mesh_drawable.h"

namespace grindle {
namespace {

struct Bounds {
    glm::vec3 low{INFINITY};
    glm::vec3 high{-INFINITY};
};

// The size of a model as the camera sees it: what is above the light room may still be growing.
Bounds BoundsOf(const SceneObject& model, const Transform& eye) {
    std::vector<MeshDrawable*> drawables;
    model.FindAll(drawables, SceneObject::Search::All);
    Bounds bounds;
    for (const MeshDrawable* drawable : drawables) {
        if (!drawable->mesh) continue;
        for (const MeshVertex& vertex : drawable->mesh->Vertices()) {
            const glm::vec3 point = drawable->Object().transform.PointToWorld(vertex.position);
            const glm::vec3 seen = eye.PointToLocal(point);
            bounds = {glm::min(bounds.low, seen), glm::max(bounds.high, seen)};
        }
    }
    return bounds;
}

// Turns the model a little and lets it fill the picture: what is long lies across it, and what lies
// flat, as a crossbow does, is seen from above.
void Frame(SceneObject& model, const Camera& camera) {
    const Transform& eye = camera.Object().transform;
    Transform& place = model.transform;
    place.SetRotation(eye.Rotation() * FromEuler({0, -30, 0}));
    const Bounds upright = BoundsOf(model, eye);
    const glm::vec3 size = upright.high - upright.low;
    const bool isLong = size.y > 2 * size.x;
    const bool isFlat = size.y < size.z;
    place.SetRotation(eye.Rotation() * FromEuler({0, 0, isLong ? -45 : -20}) *
                      FromEuler({isFlat ? -50 : 0, -30, 0}));
    const auto [low, high] = BoundsOf(model, eye);
    if (low.x > high.x) return;
    constexpr float kMargin = 1.1f;
    const glm::vec3 half = (high - low) * 0.5f * kMargin;
    const float distance =
        half.z + std::max(half.x, half.y) / std::tan(glm::radians(camera.lens.fieldOfView) / 2);
    const glm::vec3 way = glm::vec3(0, 0, distance) - (low + high) * 0.5f;
    place.SetPosition(eye.PointToWorld(eye.PointToLocal(place.Position()) + way));
}

}  // namespace

void PlaceWeapon(SceneObject& model, const CharacterCardTemplate& card, const Camera* camera) {
    const GearTemplate* weapon = FindSlot(GetGears(card), GearSlot::Weapon1);
    if (weapon && weapon->rewardPosition) {
        ConfigExtensions::ApplyToTransform(*weapon->rewardPosition, model.transform, true);
    } else if (camera) {
        Frame(model, *camera);
    }
}

}  // namespace grindle
