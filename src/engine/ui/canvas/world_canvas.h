#pragma once

#include "engine/render/stage/drawable.h"
#include "engine/ui/canvas/canvas_picture.h"

namespace grindle {

// The top of a UI that stands in the world, where its object is: its units are those of the world,
// cameras see it, and pointers do not.
class WorldCanvas : public Drawable {
  public:
    bool onFloor = false;  // lies on the floor, under whatever stands there

    void Draw(DrawList& list) override;

    static constexpr auto Fields() { return FieldsOf<&WorldCanvas::onFloor>(); }

  private:
    CanvasPicture picture_;
};

}  // namespace grindle
