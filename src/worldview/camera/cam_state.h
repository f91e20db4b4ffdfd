#pragma once

#include <glm/vec3.hpp>

#include "engine/objects/component.h"
#include "engine/objects/scene_object.h"
#include "engine/render/stage/camera.h"
#include "foundation/core/ref.h"
#include "simulation/entities/entity.h"

namespace grindle {

// What the camera's strategies share.
struct CamState {
    Camera* camera = nullptr;
    Ref<Entity> following;
    float followDistance = 0;
    float minZoom = 0;  // the distances that the user may choose while nobody is followed
    float maxZoom = 0;

    Transform& Pose() const { return camera->Object().transform; }
    // The point of the ground that the camera looks at.
    glm::vec3 Focus() const {
        const Ray sight{Pose().Position(), Pose().Forward()};
        return sight.Hit({0, 0, 0}, {0, 1, 0}).value_or(Pose().Position());
    }
};

// One way to move the camera. Only one is active at a time.
class CamStrategy {
  public:
    virtual ~CamStrategy() = default;
    virtual void Start() {}
    virtual void End() {}
    virtual void Update() = 0;
};

}  // namespace grindle
