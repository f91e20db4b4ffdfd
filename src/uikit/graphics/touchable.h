#pragma once

#include "engine/ui/graphics/graphic.h"

namespace grindle {

// An area that takes touches and is not seen.
class Touchable : public Graphic {
  public:
    Touchable() : Graphic(true) {}
    void Draw(SpriteBatch&, const Rect&, Colour) override {}
};

}  // namespace grindle
