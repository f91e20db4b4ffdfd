#pragma once

#include <glm/geometric.hpp>
#include <glm/vec3.hpp>

namespace grindle {

// What was dragged goes on for a moment after it was let go of.
class Glide {
  public:
    void Stop() { step_ = {0, 0, 0}; }
    void Drag(glm::vec3 step) { step_ = (step_ + step) * 0.5f; }
    // The next step, to be asked for in each frame in which nobody holds the view.
    glm::vec3 Next() {
        constexpr float kKept = 0.8f;
        constexpr float kEnds = 0.01f;
        step_ *= kKept;
        return glm::length(step_) > kEnds ? step_ : glm::vec3(0);
    }

  private:
    glm::vec3 step_{0};
};

}  // namespace grindle
