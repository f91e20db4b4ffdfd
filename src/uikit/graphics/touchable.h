#pragma once

#include "engine/ui/graphics/graphic.h"

namespace grindle {

// Nothing to be seen, but it takes touches.
class Touchable : public Graphic {
  public:
    Touchable() : Graphic(true) {}
    void Draw(SpriteBatch&, const Rect&, Colour) override {}
};

}  // namespace grindle
