#pragma once

#include "match/hud/hud_page.h"

namespace grindle {

class TouchControls;

// The user's weapons with what they wait for, and the sticks under his thumbs.
void DrawControls(const HudPage& page, const TouchControls& controls);

}  // namespace grindle
