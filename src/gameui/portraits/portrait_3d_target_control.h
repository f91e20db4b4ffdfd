#pragma once

#include <glm/vec3.hpp>

#include "engine/objects/component.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/events/pointer_event.h"

namespace grindle {

// Moves the model that the Portrait3DPanel on the same object shows.
class Portrait3DTargetControl : public Component {
  public:
    virtual void SetTarget(SceneObject* target) { target_ = target; }

  protected:
    Weak<SceneObject> target_;
};

// Lets the player turn the model: by so many degrees for each inch that he drags.
class Portrait3DTargetRotatable : public Portrait3DTargetControl, public DragHandler {
  public:
    glm::vec3 MappingX{0, 60, 0};

    void OnDragBegin(const PointerEvent&) override {}
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override {}

    static constexpr auto Fields() { return FieldsOf<&Portrait3DTargetRotatable::MappingX>(); }
};

// Lets the model swing to and fro by itself.
class Portrait3DTargetSwing : public Portrait3DTargetControl {
  public:
    glm::vec3 Rotation{10, 30, 0};
    float Speed = 1;

    void SetTarget(SceneObject* target) override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&Portrait3DTargetSwing::Rotation, &Portrait3DTargetSwing::Speed>();
    }

  private:
    glm::quat baseRotation_{1, 0, 0, 0};
};

}  // namespace grindle
