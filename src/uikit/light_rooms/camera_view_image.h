#pragma once

#include "engine/ui/graphics/ui_image.h"
#include "uikit/light_rooms/rendering_light_room.h"

namespace grindle {

// Shows live what happens in a light room, in a picture that has as many pixels as the image covers
// on the screen.
class CameraViewImage : public Component {
  public:
    UiImage* image = nullptr;  // by default the one on its own object
    RenderingLightRoom* lightRoom = nullptr;

    void AddSubject(SceneObject& subject);
    bool RenderingEnabled() const { return lightRoom && lightRoom->RenderingEnabled(); }
    void SetRenderingEnabled(bool enabled);
    void SetFOV(float degrees);
    void HideCamAndImage();

    void OnCreate() override;
    void OnWake() override { HideCamAndImage(); }
    void OnLateUpdate() override { UpdateRender(); }
    void OnDestroy() override { CleanRender(); }

    static constexpr auto Fields() {
        return FieldsOf<&CameraViewImage::image, &CameraViewImage::lightRoom>();
    }

  private:
    void UpdateRender();
    void CleanRender();

    std::shared_ptr<Texture> render_;
};

}  // namespace grindle
