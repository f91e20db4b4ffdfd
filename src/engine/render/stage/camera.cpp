/*
 * Derives a camera's view from its object's current transform, and queues single pictures with the
 * stage, which the camera joins while it is enabled.
 */
#include "engine/render/stage/camera.h"

#include "engine/frame/engine.h"

namespace grindle {

View Camera::GetView(const Texture* into) const {
    const glm::vec2 size =
        into ? glm::vec2(into->Width(), into->Height()) : glm::vec2(GetEngine().stage.screen.size);
    return View(Object().transform.Matrix(), lens, size);
}

void Camera::DrawOnce(std::shared_ptr<Texture> into, std::function<void()> done) {
    Stage& stage = GetEngine().stage;
    // Without a painter, done runs inside this very call, before DrawOnce returns.
    if (!stage.hasPainter) return done();
    stage.ordered.push_back({this, std::move(into), std::move(done)});
}

void Camera::OnEnable() {
    GetEngine().stage.Add(*this);
}

void Camera::OnDisable() {
    GetEngine().stage.Remove(*this);
}

}  // namespace grindle
