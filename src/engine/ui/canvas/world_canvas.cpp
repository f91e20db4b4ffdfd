/*
 * Draws a UI standing in the world, with pixels per unit measured at its object's position.
 */
#include "engine/ui/canvas/world_canvas.h"

#include "engine/frame/engine.h"

namespace grindle {

void WorldCanvas::Draw(DrawList& list) {
    picture_.Collect(Object(), GetEngine().ui.Structure());
    const float pixels = list.GetView().PixelsPerUnit(Object().transform.Position());
    picture_.DrawInWorld(onFloor ? list.marks : list.sprites, pixels);
}

}  // namespace grindle
