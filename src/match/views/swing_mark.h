#pragma once

#include "engine/render/stage/drawable.h"

namespace grindle {

// The ground that a blow has reached, for a moment: whoever stood there was hit.
class SwingMark : public Drawable {
  public:
    // Degrees to each side of where the object looks.
    void Show(float reach, float halfWidth, Colour colour);
    void OnUpdate() override;
    void Draw(DrawList& list) override;

  private:
    float reach_ = 0;
    float halfWidth_ = 0;
    Colour colour_;
    float left_ = 0;  // seconds
};

// Where the user aims: a line as long as his weapon reaches.
class AimLine : public Drawable {
  public:
    float reach = 0;  // 0: he does not aim
    glm::vec2 direction{0};

    void Draw(DrawList& list) override;
};

}  // namespace grindle
