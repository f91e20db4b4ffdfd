#pragma once

#include <optional>

#include "engine/objects/fields.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

class Camera;
class QZRootUI;

// Keeps an element of the UI where a thing of the world is seen: health bars, names, texts. Its
// anchors have to be in the middle of a parent that covers the canvas, as the bottom layer does.
// Once there is nothing to follow any more, the element ends.
class QZUIWorldTracker : public Component {
  public:
    glm::vec3 WorldOffset{0};
    glm::vec2 ScreenOffset{0};  // in units of the canvas
    Weak<Camera> Cam;           // none: the main one

    virtual void Track(glm::vec3 worldPosition, glm::vec2 screenOffset);
    virtual void Track(SceneObject& object, glm::vec2 screenOffset, glm::vec3 worldOffset);
    SceneObject* Tracked() const { return object_.Get(); }

    virtual void UpdateTracking();

    void OnEnable() override { UpdateTracking(); }
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&QZUIWorldTracker::WorldOffset, &QZUIWorldTracker::ScreenOffset>();
    }

  protected:
    std::optional<glm::vec3> WorldPoint() const;
    const Camera* ViewingCamera() const;
    QZRootUI* Root() const;
    virtual void OnTrackingTransformLost();

  private:
    Weak<SceneObject> object_;
    std::optional<glm::vec3> position_;
};

}  // namespace grindle
