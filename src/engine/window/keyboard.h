#pragma once

#include <string>

#include "engine/window/window_event.h"

namespace grindle {

class Font;

// The key where the player's keyboard has a letter from A to Z, for what is named by it, such as
// ^Z. A Key itself is a place.
Key KeyOfLetter(char letter);
// The letter that stands on a key, for texts that name it. Where the font lacks that, what stands
// there on a Latin keyboard.
std::string LetterOn(Key key, const Font* font);

}  // namespace grindle
