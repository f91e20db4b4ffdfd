/*
 * Colour setters mark the graphic as changed only when the value differs, while enabling or
 * disabling it asks the UI to restructure.
 */
#include "engine/ui/graphics/graphic.h"

#include "engine/frame/engine.h"

namespace grindle {

void Graphic::SetColour(const Colour& colour) {
    if (colour == colour_) return;
    colour_ = colour;
    Changed();
}

void Graphic::SetShade(const Colour& shade) {
    if (shade == shade_) return;
    shade_ = shade;
    Changed();
}

void Graphic::OnEnable() {
    GetEngine().ui.Restructure();
}

void Graphic::OnDisable() {
    GetEngine().ui.Restructure();
}

}  // namespace grindle
