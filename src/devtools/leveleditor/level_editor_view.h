#pragma once

#include <optional>

#include "engine/render/stage/camera.h"
#include "worldview/camera/glide.h"

namespace grindle {

// The editor looks at a scene from above, at an angle. What was dragged glides on, as in a match.
class LevelEditorView {
  public:
    // Puts the camera below that object.
    explicit LevelEditorView(SceneObject& stage);

    Ray SightThrough(glm::vec2 pixel) const { return camera_->GetView().ThroughScreen(pixel); }
    // The point of the floor in the middle of the picture.
    glm::vec3 Focus() const;

    void Drag(glm::vec3 way);
    void LetGo();
    void Zoom(float steps);

  private:
    Transform& Eye() const { return camera_->Object().transform; }

    Weak<Camera> camera_;
    Glide glide_;
};

}  // namespace grindle
