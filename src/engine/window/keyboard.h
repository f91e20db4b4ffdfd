#pragma once

#include "engine/window/window_event.h"

namespace grindle {

// A Key is a place. This is where the player's keyboard has a letter from A to Z, for what is named by
// it, such as ^Z.
Key KeyOfLetter(char letter);

}  // namespace grindle
