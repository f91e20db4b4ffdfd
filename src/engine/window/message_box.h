#pragma once

#include <string>

namespace grindle {

// Shows a text in a small window of the system's own until that is closed, for what has to be said
// where the game cannot open its own. Nothing happens without a display.
void ShowMessageBox(const std::string& text);

}  // namespace grindle
