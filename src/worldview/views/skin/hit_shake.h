#pragma once

#include <glm/vec2.hpp>

namespace grindle {

class Engine;
class SceneObject;
struct CharacterAnimationTemplate;

// Shakes the model of a hero that was hit.
class HitShake {
  public:
    // Starts to shake the model, anew for each hit.
    void Start(float strength, const Engine& engine, const CharacterAnimationTemplate& settings);
    void Step(SceneObject& model, Engine& engine, const CharacterAnimationTemplate& settings);

  private:
    float strength_ = 1;
    double endTime_ = -1;  // when the shake ends, by the game's clock; negative: it has
    glm::vec2 wanted_{0};
    glm::vec2 now_{0};
};

}  // namespace grindle
