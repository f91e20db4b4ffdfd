#include "engine/render/stage/camera.h"

#include "engine/frame/engine.h"

namespace grindle {

View Camera::GetView() const {
    const glm::vec2 size = target ? glm::vec2(target->Width(), target->Height())
                                  : glm::vec2(GetEngine().stage.screen.size);
    return View(Object().transform.Matrix(), lens, size);
}

void Camera::OnEnable() {
    GetEngine().stage.Add(*this);
}

void Camera::OnDisable() {
    GetEngine().stage.Remove(*this);
}

}  // namespace grindle
