#pragma once

#include "engine/render/stage/drawable.h"

namespace grindle {

// The ground that a blow has reached, for a moment: whoever stood there was hit.
class SwingMark : public Drawable {
  public:
    // The width is in degrees, half of it to each side of the direction.
    void Show(glm::vec3 direction, float reach, float width, Colour colour);
    void OnUpdate() override;
    void Draw(DrawList& list) override;

  private:
    float heading_ = 0;  // radians, like the width
    float reach_ = 0;
    float width_ = 0;
    Colour colour_;
    float left_ = 0;  // seconds
};

}  // namespace grindle
