#pragma once

#include <string>

#include "engine/window/window_event.h"

namespace grindle {

class Font;

// A Key is a place. This is where the player's keyboard has a letter from A to Z, for what is named by
// it, such as ^Z.
Key KeyOfLetter(char letter);
// And the other way round: what stands on a key, for texts that name it. Where the font lacks that,
// what stands there on a Latin keyboard.
std::string LetterOn(Key key, const Font* font);

}  // namespace grindle
