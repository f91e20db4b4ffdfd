#pragma once

#include <variant>

#include "engine/tweens/turn.h"
#include "engine/tweens/value_tween.h"
#include "uikit/sequences/ui_anim_sequence_step.h"

namespace grindle {

class CanvasGroup;
class Graphic;

// In its parent; for an element of the UI, from its anchors.
Property<glm::vec3> StepPlaceOf(SceneObject& object);

// How a target looked before a sequence moved it for the first time.
class StepStart {
  public:
    struct Faded {
        Weak<Component> owner;
        Property<float> property;
        float alpha;
    };

    StepStart() = default;
    explicit StepStart(const UIAnimSequenceStep& step);
    void Restore() const;

    glm::vec3 position{0};
    Turn rotation;
    glm::vec3 scale{1};
    std::vector<Faded> alphas;  // of its group, or of each graphic

  private:
    Weak<SceneObject> target_;
};

}  // namespace grindle
