/*
 * Converts between letters and key places through SDL's current keyboard layout, falling back on
 * the order of the letters in Key.
 */
#include "engine/window/keyboard.h"

#include <SDL.h>

#include "engine/render/text/font.h"

namespace grindle {

Key KeyOfLetter(char letter) {
    // Expects a capital: 'C' gives 2, and SDLK_c is two after SDLK_a.
    const int offset = letter - 'A';
    const SDL_Scancode place = SDL_GetScancodeFromKey(SDLK_a + offset);
    if (place != SDL_SCANCODE_UNKNOWN) return static_cast<Key>(place);
    return static_cast<Key>(static_cast<int>(Key::A) + offset);  // there is no keyboard
}

std::string LetterOn(Key key, const Font* font) {
    const std::string name = SDL_GetKeyName(SDL_GetKeyFromScancode(static_cast<SDL_Scancode>(key)));
    if (!name.empty() && (!font || font->CanWrite(name))) return name;
    // Holds for the keys A to Z, as it counts from Key::A.
    return {static_cast<char>('A' + static_cast<int>(key) - static_cast<int>(Key::A))};
}

}  // namespace grindle
