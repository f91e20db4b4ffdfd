#include "engine/window/keyboard.h"

#include <SDL.h>

namespace grindle {

Key KeyOfLetter(char letter) {
    const int offset = letter - 'A';
    const SDL_Scancode place = SDL_GetScancodeFromKey(SDLK_a + offset);
    if (place != SDL_SCANCODE_UNKNOWN) return static_cast<Key>(place);
    return static_cast<Key>(static_cast<int>(Key::A) + offset);  // there is no keyboard
}

}  // namespace grindle
