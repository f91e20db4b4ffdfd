#pragma once

#include "match/hud/hud_page.h"

namespace grindle {

class GameWorld;
class TouchControls;
class WorldScenoHooks;

// Name and health above each hero.
void DrawNamePlates(const HudPage& page, const GameWorld& world, const WorldScenoHooks& hooks);
// At the edge of the screen: where team mates and goals are that it does not show.
void DrawEdgeBubbles(const HudPage& page, const GameWorld& world, const WorldScenoHooks& hooks);
// The user's weapons with what they wait for, and the sticks under his thumbs.
void DrawControls(const HudPage& page, const TouchControls& controls);

}  // namespace grindle
