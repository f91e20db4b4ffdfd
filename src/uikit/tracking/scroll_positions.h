#pragma once

#include "engine/ui/controls/scroll_view.h"

namespace grindle {

// How far a view has to be scrolled along an axis (0: to the right, 1: up) for a point of an item
// to be in its middle, as far as that can be. The hotspot runs from 0 to 1 along the item. Where
// everything fits it is 0.5.
float ScrollPositionFor(const ScrollView& view, const UiRect& item, float hotspot, int axis);

}  // namespace grindle
