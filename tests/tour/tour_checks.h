#pragma once

#include <string>
#include <vector>

namespace grindle {

class Engine;
class GameRootUI;

// What is wrong with the picture that an engine is about to draw: texts that are larger than their
// box or leave the screen, and controls that a click at their middle does not reach.
std::vector<std::string> FindFaultsOfPicture(Engine& engine);

// Each big word of a match that lies on other ones, with the first of those. Names that follow
// heroes are none.
std::vector<std::string> FindCoveredWords(const GameRootUI& root);

}  // namespace grindle
