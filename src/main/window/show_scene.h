#pragma once

namespace grindle {

struct Options;

// Opens one of the scenes that only developers look at, or takes its picture.
void ShowScene(const Options& options);

}  // namespace grindle
