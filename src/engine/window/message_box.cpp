/*
 * Shows SDL's error box without a parent window, so none need exist.
 */
#include "engine/window/message_box.h"

#include <SDL.h>

namespace grindle {

void ShowMessageBox(const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Grindle", text.c_str(), nullptr);
}

}  // namespace grindle
