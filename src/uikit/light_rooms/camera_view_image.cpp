/*
 * Checks in each late update whether the render texture still fits the image's size on the screen.
 * If not, it makes a new one, gives it to the light room's camera and to the image, and switches
 * both on. The other methods pass their calls on to the room and do nothing without one.
 */
#include "uikit/light_rooms/camera_view_image.h"

#include <cmath>

#include "engine/ui/canvas/canvas.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void CameraViewImage::OnCreate() {
    if (!image) image = Object().Get<UiImage>();
}

void CameraViewImage::AddSubject(SceneObject& subject) {
    if (lightRoom) lightRoom->AddSubject(subject);
}

void CameraViewImage::SetRenderingEnabled(bool enabled) {
    if (lightRoom) lightRoom->SetRenderingEnabled(enabled);
}

void CameraViewImage::SetFOV(float degrees) {
    if (lightRoom) lightRoom->SetFOV(degrees);
}

void CameraViewImage::HideCamAndImage() {
    SetRenderingEnabled(false);
    if (image) image->SetEnabled(false);
}

void CameraViewImage::UpdateRender() {
    Camera* cam = lightRoom ? lightRoom->cam : nullptr;
    if (!image || !cam) return;
    const auto* canvas = GetComponentInParents<Canvas>(image->Object(), true);
    const glm::vec2 size =
        image->Object().Get<UiRect>()->Size() * (canvas ? canvas->Scale() : 1.0f);
    if (size.x < 1 || size.y < 1) return;
    constexpr float kTolerance = 2;
    // An image 300 wide on a canvas of scale 2 needs 600 pixels; a texture 598 to 602 wide is
    // kept, so slight changes of size don't cost a new one.
    if (render_ && std::abs(static_cast<float>(render_->Width()) - size.x) <= kTolerance &&
        std::abs(static_cast<float>(render_->Height()) - size.y) <= kTolerance) {
        return;
    }
    render_ = std::make_shared<Texture>(std::lround(size.x), std::lround(size.y));
    cam->target = render_;
    SetRenderingEnabled(true);
    image->SetSprite(std::make_shared<Sprite>(Sprite{render_}));
    image->SetEnabled(true);
}

void CameraViewImage::CleanRender() {
    render_ = nullptr;
    if (image) image->SetSprite(nullptr);
}

}  // namespace grindle
