#pragma once

#include "foundation/math/fvector.h"

namespace grindle {

class Entity;
class GameWorld;

// Sends the user's hero along the way to that goal, as a person's controls would.
void WalkTo(GameWorld& world, const Entity& hero, FVector goal);

}  // namespace grindle
