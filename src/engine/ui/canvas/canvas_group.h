#pragma once

#include "engine/objects/component.h"
#include "engine/objects/fields.h"

namespace grindle {

// A part that changes what its canvas collects when it comes and goes.
class CanvasPart : public Component {
  public:
    void OnEnable() override;
    void OnDisable() override;
};

// Fades its object together with everything below, and says whether pointers find them.
class CanvasGroup : public CanvasPart {
  public:
    float alpha = 1;
    bool interactable = true;   // controls work
    bool blocksTouches = true;  // pointers meet them, and not what lies behind

    static constexpr auto Fields() {
        return FieldsOf<&CanvasGroup::alpha, &CanvasGroup::interactable,
                        &CanvasGroup::blocksTouches>();
    }
};

// Whether no group around the object forbids its controls to work.
bool IsInteractable(const SceneObject& object);

// A mask: what is below its object is seen and touched only inside of the object's rectangle.
class Mask : public CanvasPart {};

}  // namespace grindle
