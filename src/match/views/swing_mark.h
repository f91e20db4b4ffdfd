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

}  // namespace grindle
