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

// Turns the model a little and lets it fill the picture. All as the camera sees it: what is above
// the light room may still be growing.
void Frame(SceneObject& model, const Camera& camera) {
    const Transform& eye = camera.Object().transform;
    Transform& place = model.transform;
    place.SetRotation(eye.Rotation() * FromEuler({0, -30, -20}));
    std::vector<MeshDrawable*> drawables;
    model.FindAll(drawables, SceneObject::Search::All);
    glm::vec3 low(INFINITY), high(-INFINITY);
    for (const MeshDrawable* drawable : drawables) {
        if (!drawable->mesh) continue;
        for (const MeshVertex& vertex : drawable->mesh->Vertices()) {
            const glm::vec3 point = drawable->Object().transform.PointToWorld(vertex.position);
            const glm::vec3 seen = eye.PointToLocal(point);
            low = glm::min(low, seen);
            high = glm::max(high, seen);
        }
    }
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
