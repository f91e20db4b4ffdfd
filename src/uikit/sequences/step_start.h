#pragma once

#include <glm/vec3.hpp>
#include <vector>

#include "engine/tweens/value_tween.h"
#include "uikit/sequences/ui_anim_sequence_step.h"

namespace grindle {

// How a step found its target before anything moved it.
class StepStart {
  public:
    struct Alpha {
        Property<float> property;
        float value;
        LifeFlag life = property.owner->Life();
    };

    explicit StepStart(const UIAnimSequenceStep& step);
    // Makes the target so again.
    void Restore() const;

    Weak<SceneObject> target;
    Weak<SceneObject> moveTarget;
    glm::vec3 position{0};
    glm::vec3 rotation{0};
    glm::vec3 scale{1};
    std::vector<Alpha> alphas;  // of the target's canvas group or else of its graphics, if it fades
};

}  // namespace grindle
