#pragma once

#include <string>

namespace grindle {

// A small window of the system's own with this text, until it is closed. For what has to be said
// where the game cannot open its own. Nothing happens without a display.
void ShowMessageBox(const std::string& text);

}  // namespace grindle
