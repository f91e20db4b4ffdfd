/*
 * Gives the listed objects the main camera's angle about the y axis in each update.
 */
#include "match/hud/level/rotate_to_camera.h"

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"

namespace grindle {

void RotateToCamera::OnUpdate() {
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return;
    const float turn = ToEuler(camera->Object().transform.Rotation()).y;
    for (SceneObject* part : rotateTowardsCamera) {
        if (!part) continue;
        const glm::vec3 own = ToEuler(part->transform.Rotation());
        // The part keeps its other angles: (10, 0, 5) with the camera at 90 becomes (10, 90, 5).
        part->transform.SetRotation(FromEuler({own.x, turn, own.z}));
    }
}

}  // namespace grindle
