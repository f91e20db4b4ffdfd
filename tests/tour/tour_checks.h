#pragma once

#include <string>
#include <vector>

namespace grindle {

class Engine;

// What is wrong with the picture that an engine is about to draw: texts that are larger than their
// box or leave the screen, and controls that a click at their middle does not reach.
std::vector<std::string> FindFaultsOfPicture(Engine& engine);

}  // namespace grindle
