#pragma once

namespace grindle {

struct Options;

// Opens a scene of the game to change it, or takes its picture.
void EditScene(const Options& options);

}  // namespace grindle
