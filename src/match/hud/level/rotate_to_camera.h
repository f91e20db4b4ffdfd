#pragma once

#include <vector>

#include "engine/objects/fields.h"

namespace grindle {

// Turns parts of a thing in the arena, such as the texts beside it, to the viewer.
class RotateToCamera : public Component {
  public:
    std::vector<SceneObject*> rotateTowardsCamera;

    void OnUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&RotateToCamera::rotateTowardsCamera>(); }
};

}  // namespace grindle
