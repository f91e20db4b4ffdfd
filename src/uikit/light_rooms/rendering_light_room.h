#pragma once

#include <functional>
#include <memory>

#include "engine/objects/component.h"
#include "engine/objects/fields.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/light.h"

namespace grindle {

// A small studio beside the scene: a camera, a light and whatever is put before them, on a layer of
// their own. Rooms that share a layer would see each other's subjects, so of those only the one
// that was enabled last is lit.
class RenderingLightRoom : public Component {
  public:
    Camera* cam = nullptr;
    SceneObject* content = nullptr;  // holds the subjects
    Light* light = nullptr;          // by default the first one inside

    // Whether the room's owner wants it to be lit.
    bool RenderingEnabled() const { return renderingEnabled_; }
    void SetRenderingEnabled(bool enabled);

    void AddSubject(SceneObject& subject);
    // Puts what was added to a subject later on the room's layer, too.
    void SetRenderingLayer(SceneObject& object) const;
    void SetFOV(float degrees);
    // Takes one picture, and tells when it is there.
    void CaptureInto(std::shared_ptr<Texture> picture, std::function<void()> done);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    static constexpr auto Fields() {
        using R = RenderingLightRoom;
        return FieldsOf<&R::cam, &R::content, &R::light>();
    }

  private:
    uint32_t Layers() const { return cam ? cam->layers : 0; }
    bool CollidesCullMask(const RenderingLightRoom& other) const;
    void SetInQueue(bool isInQueue);
    void UpdateRenderingState();

    bool isInQueue_ = false;
    bool renderingEnabled_ = true;
};

}  // namespace grindle
