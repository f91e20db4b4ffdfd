/*
 * Sets the glow on the camera of its own object while enabled and clears it when disabled; without
 * a camera that draws off screen it disables itself.
 */
#include "uikit/light_rooms/qz_post.h"

#include "engine/objects/scene_object.h"
#include "engine/render/stage/camera.h"
#include "foundation/logging/logger.h"

namespace grindle {

void QZPost::OnEnable() {
    auto* camera = Object().Get<Camera>();
    if (!camera || camera->DrawsOnScreen()) {
        Logger::Warn("There is no glow here, only on pictures of light rooms.", *this);
        return SetEnabled(false);
    }
    camera->glow = glow;
}

void QZPost::OnDisable() {
    if (auto* camera = Object().Get<Camera>()) camera->glow = std::nullopt;
}

}  // namespace grindle
